import Capacitor
import UIKit

/// Covers the app while it isn't in front, so that the task switcher shows none of it.
@objc(PrivacyScreenPlugin)
class PrivacyScreenPlugin: CAPPlugin, CAPBridgedPlugin {
    let identifier = "PrivacyScreenPlugin"
    let jsName = "PrivacyScreenNative"
    let pluginMethods: [CAPPluginMethod] = [
        CAPPluginMethod(name: "setEnabled", returnType: CAPPluginReturnPromise)
    ]
    private var enabled = false
    private var cover: UIView?

    override func load() {
        let center = NotificationCenter.default
        center.addObserver(self, selector: #selector(hide), name: UIApplication.willResignActiveNotification, object: nil)
        center.addObserver(self, selector: #selector(show), name: UIApplication.didBecomeActiveNotification, object: nil)
    }

    @objc func setEnabled(_ call: CAPPluginCall) {
        let enabled = call.getBool("enabled") ?? false
        DispatchQueue.main.async {
            self.enabled = enabled
            if !enabled { self.show() }
            call.resolve()
        }
    }

    @objc private func hide() {
        guard enabled, cover == nil, let window = bridge?.viewController?.view.window else { return }
        let cover = UIVisualEffectView(effect: UIBlurEffect(style: .systemThickMaterial))
        cover.frame = window.bounds
        cover.autoresizingMask = [.flexibleWidth, .flexibleHeight]
        window.addSubview(cover)
        self.cover = cover
    }

    @objc private func show() {
        cover?.removeFromSuperview()
        cover = nil
    }
}
