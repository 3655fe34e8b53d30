import Capacitor

/// The web view, with the plugins that this app brings itself.
class BridgeViewController: CAPBridgeViewController {
    override func capacitorDidLoad() {
        bridge?.registerPluginInstance(WebAuthSessionPlugin())
        bridge?.registerPluginInstance(PrivacyScreenPlugin())
        bridge?.registerPluginInstance(VoipCallPlugin())
    }
}
