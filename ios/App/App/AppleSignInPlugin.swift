import AuthenticationServices
import Capacitor

/// Signs in with Apple in the system's own dialog.
@objc(AppleSignInPlugin)
class AppleSignInPlugin: CAPPlugin, CAPBridgedPlugin {
    let identifier = "AppleSignInPlugin"
    let jsName = "SignInWithApple"
    let pluginMethods: [CAPPluginMethod] = [
        CAPPluginMethod(name: "authorize", returnType: CAPPluginReturnPromise)
    ]
    private let scopes: [String: ASAuthorization.Scope] = ["email": .email, "name": .fullName]
    /// Who waits for which dialog.
    private var calls: [ASAuthorizationController: CAPPluginCall] = [:]

    @objc func authorize(_ call: CAPPluginCall) {
        let wanted = (call.getString("scopes") ?? "").split(separator: " ")
        let request = ASAuthorizationAppleIDProvider().createRequest()
        request.requestedScopes = wanted.compactMap { scopes[String($0)] }
        DispatchQueue.main.async {
            let dialog = ASAuthorizationController(authorizationRequests: [request])
            dialog.delegate = self
            dialog.presentationContextProvider = self
            self.calls[dialog] = call
            dialog.performRequests()
        }
    }
}

extension AppleSignInPlugin: ASAuthorizationControllerDelegate {
    func authorizationController(controller: ASAuthorizationController,
                                 didCompleteWithAuthorization authorization: ASAuthorization) {
        let identity = authorization.credential as? ASAuthorizationAppleIDCredential
        let token = identity?.identityToken.flatMap { String(data: $0, encoding: .utf8) }
        // Apple tells the name at somebody's first sign-in only.
        calls.removeValue(forKey: controller)?.resolve(["response": [
            "identityToken": token ?? "",
            "givenName": identity?.fullName?.givenName ?? "",
            "familyName": identity?.fullName?.familyName ?? ""
        ]])
    }

    /// The pages know a dialog that was closed by its code, 1001.
    func authorizationController(controller: ASAuthorizationController, didCompleteWithError error: Error) {
        calls.removeValue(forKey: controller)?.reject(error.localizedDescription, String((error as NSError).code))
    }
}

extension AppleSignInPlugin: ASAuthorizationControllerPresentationContextProviding {
    func presentationAnchor(for controller: ASAuthorizationController) -> ASPresentationAnchor {
        bridge?.viewController?.view.window ?? ASPresentationAnchor()
    }
}
