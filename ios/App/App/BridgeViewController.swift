import Capacitor
import WebKit

/// The web view, with the plugins that this app brings itself.
class BridgeViewController: CAPBridgeViewController {
    /// One for the app's life: a call may need the pages before there is a window for them.
    static let shared = BridgeViewController()
    /// Never shown. Pages outside of every window get no microphone.
    private lazy var hiddenWindow = UIWindow(frame: UIScreen.main.bounds)

    /// For a call that is answered before the app has a window of its own.
    func enterHiddenWindow() {
        guard UIApplication.shared.connectedScenes.isEmpty, view.window == nil else { return }
        hiddenWindow.addSubview(view)
    }

    override func webViewConfiguration(for instanceConfiguration: InstanceConfiguration) -> WKWebViewConfiguration {
        let configuration = super.webViewConfiguration(for: instanceConfiguration)
        // Pages without a window would be put to sleep.
        if #available(iOS 17.0, *) { configuration.preferences.inactiveSchedulingPolicy = .none }
        return configuration
    }

    override func capacitorDidLoad() {
        bridge?.registerPluginInstance(WebAuthSessionPlugin())
        bridge?.registerPluginInstance(AppleSignInPlugin())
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
