package app.lumora;

import com.getcapacitor.Plugin;
import com.getcapacitor.annotation.CapacitorPlugin;

/** Takes the place of the push plugin in a build without a push service: there, its every call ends the app. */
@CapacitorPlugin(name = "PushNotifications")
public class NoPushPlugin extends Plugin {}
