package app.lumora;

import android.content.Intent;
import android.webkit.WebView;
import com.getcapacitor.Logger;
import com.getcapacitor.Plugin;
import com.getcapacitor.PluginCall;
import com.getcapacitor.PluginMethod;
import com.getcapacitor.WebViewListener;
import com.getcapacitor.annotation.CapacitorPlugin;

/** Runs the service that a call needs out of sight, for as long as the call and its page last. */
@CapacitorPlugin(name = "OngoingCall")
public class OngoingCallPlugin extends Plugin {

    private volatile boolean isOngoing;
    private WebViewListener pages;

    @PluginMethod
    public void start(PluginCall call) {
        isOngoing = true;
        startService();
        call.resolve();
    }

    @PluginMethod
    public void stop(PluginCall call) {
        stopService();
        call.resolve();
    }

    @Override
    protected void handleOnStart() {
        if (pages != null) return;
        pages = new WebViewListener() {
            @Override
            public void onPageStarted(WebView webView) {
                // The page before it took its call along, and may have had no time to say so.
                stopService();
            }
        };
        getBridge().addWebViewListener(pages);
    }

    /** A call that was connected out of sight couldn't have the service until now. */
    @Override
    protected void handleOnResume() {
        if (isOngoing) startService();
    }

    @Override
    protected void handleOnDestroy() {
        stopService();
    }

    private Intent service() {
        return new Intent(getContext(), OngoingCallService.class);
    }

    private void startService() {
        try {
            // Not startForegroundService: it ends the app when the call is over before the service runs.
            getContext().startService(service());
        } catch (IllegalStateException e) {
            Logger.warn("OngoingCall", "The app is in the background: " + e.getMessage());
        }
    }

    private void stopService() {
        isOngoing = false;
        getContext().stopService(service());
    }
}
