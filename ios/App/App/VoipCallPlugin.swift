import Capacitor

/// Tells the pages what happens on the system's call screen, and the call screen what happens in the pages.
@objc(VoipCallPlugin)
class VoipCallPlugin: CAPPlugin, CAPBridgedPlugin {
    let identifier = "VoipCallPlugin"
    let jsName = "VoipCall"
    let pluginMethods: [CAPPluginMethod] = [
        CAPPluginMethod(name: "configure", returnType: CAPPluginReturnPromise),
        CAPPluginMethod(name: "register", returnType: CAPPluginReturnPromise),
        CAPPluginMethod(name: "unregister", returnType: CAPPluginReturnPromise),
        CAPPluginMethod(name: "getVoipToken", returnType: CAPPluginReturnPromise),
        CAPPluginMethod(name: "reportAnswered", returnType: CAPPluginReturnPromise),
        CAPPluginMethod(name: "reportMuted", returnType: CAPPluginReturnPromise),
        CAPPluginMethod(name: "endCall", returnType: CAPPluginReturnPromise)
    ]

    override func load() {
        // A push may have started the app: what happened before the pages loaded waits for them.
        SystemCalls.shared.listen { [weak self] event, data in
            self?.notifyListeners(event, data: data, retainUntilConsumed: true)
        }
    }

    /// The system's call screen asks nothing of the service, so the service's address has no use here.
    @objc func configure(_ call: CAPPluginCall) {
        call.resolve()
    }

    @objc func register(_ call: CAPPluginCall) {
        takeCalls(true, call)
    }

    @objc func unregister(_ call: CAPPluginCall) {
        takeCalls(false, call)
    }

    private func takeCalls(_ wanted: Bool, _ call: CAPPluginCall) {
        DispatchQueue.main.async {
            SystemCalls.shared.takeCalls(wanted)
            call.resolve()
        }
    }

    @objc func getVoipToken(_ call: CAPPluginCall) {
        DispatchQueue.main.async { call.resolve(["token": SystemCalls.shared.token ?? ""]) }
    }

    @objc func reportAnswered(_ call: CAPPluginCall) {
        let id = call.getString("callId") ?? ""
        DispatchQueue.main.async {
            BridgeViewController.shared.enterHiddenWindow()
            SystemCalls.shared.answeredInApp(id)
            call.resolve()
        }
    }

    @objc func reportMuted(_ call: CAPPluginCall) {
        let id = call.getString("callId") ?? ""
        let isMuted = call.getBool("muted") ?? false
        DispatchQueue.main.async {
            SystemCalls.shared.mute(id, isMuted)
            call.resolve()
        }
    }

    @objc func endCall(_ call: CAPPluginCall) {
        let id = call.getString("callId") ?? ""
        let reason = call.getString("reason") ?? ""
        DispatchQueue.main.async {
            SystemCalls.shared.ended(id, reason: reason)
            call.resolve()
        }
    }
}
