package app.lumora;

import android.content.Intent;
import android.net.Uri;
import android.provider.Settings;
import com.getcapacitor.Plugin;
import com.getcapacitor.annotation.CapacitorPlugin;

/** Follows the app's link to its own page in the phone's settings. The shell itself knows no such links. */
@CapacitorPlugin(name = "SystemSettings")
public class SystemSettingsPlugin extends Plugin {

    private static final String PAGE = Settings.ACTION_APPLICATION_DETAILS_SETTINGS;

    @Override
    public Boolean shouldOverrideLoad(Uri url) {
        if (!"intent".equals(url.getScheme()) || !url.toString().contains("action=" + PAGE + ";")) return null;
        // Whatever else the link says: no page may start anything other than this.
        getActivity().startActivity(new Intent(PAGE, Uri.fromParts("package", getContext().getPackageName(), null)));
        return true;
    }
}
