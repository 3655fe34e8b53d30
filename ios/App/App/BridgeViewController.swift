import Capacitor

/// The web view, with the plugins that this app brings itself.
class BridgeViewController: CAPBridgeViewController {
    override func capacitorDidLoad() {
        bridge?.registerPluginInstance(WebAuthSessionPlugin())
        bridge?.registerPluginInstance(PrivacyScreenPlugin())
        bridge?.registerPluginInstance(VoipCallPlugin())
    }

    /// After a photo or the in-app browser, the status bar would go back to the signs of the phone's theme.
    override func viewDidAppear(_ animated: Bool) {
        let style = statusBarStyle
        super.viewDidAppear(animated)
        DispatchQueue.main.async { self.setStatusBarStyle(style) }
    }
}
