package app.lumora;

import android.os.Build;
import android.view.WindowManager.LayoutParams;
import com.getcapacitor.Plugin;
import com.getcapacitor.PluginCall;
import com.getcapacitor.PluginMethod;
import com.getcapacitor.annotation.CapacitorPlugin;

/** Keeps the app's picture out of the list of open apps. */
@CapacitorPlugin(name = "PrivacyScreenNative")
public class PrivacyScreenPlugin extends Plugin {

    @PluginMethod
    public void setEnabled(PluginCall call) {
        boolean enabled = call.getBoolean("enabled", false);
        getActivity().runOnUiThread(() -> {
            if (Build.VERSION.SDK_INT >= Build.VERSION_CODES.TIRAMISU) {
                getActivity().setRecentsScreenshotEnabled(!enabled);
            } else {
                // Older phones know only this flag, which forbids all screenshots.
                getActivity().getWindow().setFlags(enabled ? LayoutParams.FLAG_SECURE : 0, LayoutParams.FLAG_SECURE);
            }
            call.resolve();
        });
    }
}
