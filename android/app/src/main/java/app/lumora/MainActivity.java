package app.lumora;

import android.content.Intent;
import android.os.Bundle;
import com.getcapacitor.BridgeActivity;

public class MainActivity extends BridgeActivity {

    @Override
    protected void onCreate(Bundle savedInstanceState) {
        registerPlugin(PrivacyScreenPlugin.class);
        registerPlugin(OngoingCallPlugin.class);
        registerPlugin(SystemSettingsPlugin.class);
        // The build makes this value from google-services.json. These plugins come last and replace others of their name.
        if (getResources().getIdentifier("google_app_id", "string", getPackageName()) == 0) {
            initialPlugins.add(NoPushPlugin.class);
        }
        // Android starts a closed app again with the link or notification that it was once opened by.
        if (savedInstanceState != null || (getIntent().getFlags() & Intent.FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY) != 0) {
            setIntent(new Intent(Intent.ACTION_MAIN));
        }
        super.onCreate(savedInstanceState);
    }
}
