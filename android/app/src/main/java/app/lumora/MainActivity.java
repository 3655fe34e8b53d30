package app.lumora;

import android.os.Bundle;
import com.getcapacitor.BridgeActivity;

public class MainActivity extends BridgeActivity {

    @Override
    protected void onCreate(Bundle savedInstanceState) {
        registerPlugin(PrivacyScreenPlugin.class);
        // The build makes this value from google-services.json. These plugins come last and replace others of their name.
        if (getResources().getIdentifier("google_app_id", "string", getPackageName()) == 0) {
            initialPlugins.add(NoPushPlugin.class);
        }
        super.onCreate(savedInstanceState);
    }
}
