import CallKit
import PushKit

/// Receives the pushes of incoming calls and shows them on the system's call screen. It lives from the app's start on,
/// since such a push may start the app, and the system ends apps that get one and report no call. Main thread only.
final class SystemCalls: NSObject {
    static let shared = SystemCalls()

    typealias Listener = (_ event: String, _ data: [String: Any]) -> Void

    private struct Call {
        let id: String
        let name: String
        let type: String
        let avatar: String
        var isAnswered = false
    }

    /// Seconds after which an unanswered call no longer rings: longer than any caller waits.
    private static let longestRing = 70.0
    /// In the app's settings while nobody is signed in whom a call could be for. A restart must not undo it.
    private static let refusing = "refusesCalls"

    private(set) var token: String?
    private let registry = PKPushRegistry(queue: .main)
    private let controller = CXCallController()
    private let provider: CXProvider = {
        let configuration = CXProviderConfiguration()
        configuration.supportsVideo = true
        configuration.maximumCallGroups = 1
        configuration.maximumCallsPerCallGroup = 1
        configuration.supportedHandleTypes = [.generic]
        // Whom somebody meets here is nobody else's business.
        configuration.includesCallsInRecents = false
        return CXProvider(configuration: configuration)
    }()
    private var calls: [UUID: Call] = [:]
    private var listener: Listener?
    private var waiting: [(String, [String: Any])] = []

    func start() {
        provider.setDelegate(self, queue: .main)
        registry.delegate = self
        registry.desiredPushTypes = UserDefaults.standard.bool(forKey: Self.refusing) ? [] : [.voIP]
    }

    /// Whether calls may ring on this phone. The system keeps their pushes away otherwise, whatever the service sends.
    func takeCalls(_ wanted: Bool) {
        UserDefaults.standard.set(!wanted, forKey: Self.refusing)
        let types: Set<PKPushType> = wanted ? [.voIP] : []
        if registry.desiredPushTypes != types { registry.desiredPushTypes = types }
    }

    func listen(_ listener: @escaping Listener) {
        self.listener = listener
        waiting.forEach { listener($0.0, $0.1) }
        waiting = []
    }

    /// The person took the call on the app's own screen: the system's screen follows.
    func answeredInApp(_ id: String) {
        guard let uuid = uuid(of: id), calls[uuid]?.isAnswered == false else { return }
        calls[uuid]?.isAnswered = true
        controller.request(CXTransaction(action: CXAnswerCallAction(call: uuid))) { _ in }
    }

    func ended(_ id: String, reason: String) {
        guard let uuid = uuid(of: id) else { return }
        calls[uuid] = nil
        let reasons: [String: CXCallEndedReason] = ["failed": .failed, "unanswered": .unanswered]
        provider.reportCall(with: uuid, endedAt: nil, reason: reasons[reason] ?? .remoteEnded)
    }

    private func uuid(of id: String) -> UUID? {
        calls.first { $0.value.id == id }?.key
    }

    private func tell(_ event: String, _ data: [String: Any]) {
        if let listener = listener { listener(event, data) } else { waiting.append((event, data)) }
    }
}

extension SystemCalls: PKPushRegistryDelegate {
    func pushRegistry(_ registry: PKPushRegistry, didUpdate credentials: PKPushCredentials, for type: PKPushType) {
        let token = credentials.token.map { String(format: "%02x", $0) }.joined()
        self.token = token
        tell("voipTokenReceived", ["token": token])
    }

    func pushRegistry(_ registry: PKPushRegistry, didInvalidatePushTokenFor type: PKPushType) {
        token = nil
    }

    func pushRegistry(_ registry: PKPushRegistry, didReceiveIncomingPushWith payload: PKPushPayload,
                      for type: PKPushType, completion: @escaping () -> Void) {
        let data = payload.dictionaryPayload
        // The service may send an id as a number or as text.
        func text(_ key: String) -> String { data[key].map { "\($0)" } ?? "" }
        let call = Call(id: text("call_id"), name: text("caller_name"),
                        type: text("call_type") == "video" ? "video" : "audio", avatar: text("caller_avatar"))
        let uuid = UUID()
        let update = CXCallUpdate()
        update.remoteHandle = CXHandle(type: .generic, value: call.name.isEmpty ? "Lumora" : call.name)
        update.hasVideo = call.type == "video"
        update.supportsHolding = false
        update.supportsGrouping = false
        update.supportsUngrouping = false
        update.supportsDTMF = false
        calls[uuid] = call
        provider.reportNewIncomingCall(with: uuid, update: update) { error in
            DispatchQueue.main.async {
                // The system refuses a call, for example, while the phone is not to be disturbed.
                if error != nil { self.calls[uuid] = nil } else { self.tell("voipCallReceived", ["call_id": call.id]) }
                completion()
            }
        }
        DispatchQueue.main.asyncAfter(deadline: .now() + Self.longestRing) {
            if self.calls[uuid]?.isAnswered == false { self.ended(call.id, reason: "unanswered") }
        }
    }
}

extension SystemCalls: CXProviderDelegate {
    func providerDidReset(_ provider: CXProvider) {
        calls.values.forEach { tell("voipCallEnded", ["call_id": $0.id]) }
        calls = [:]
    }

    func provider(_ provider: CXProvider, perform action: CXAnswerCallAction) {
        if let call = calls[action.callUUID], !call.isAnswered {
            calls[action.callUUID]?.isAnswered = true
            tell("voipCallAnswered", [
                "call_id": call.id, "caller_name": call.name, "call_type": call.type, "caller_avatar": call.avatar
            ])
        }
        action.fulfill()
    }

    func provider(_ provider: CXProvider, perform action: CXEndCallAction) {
        if let call = calls.removeValue(forKey: action.callUUID) {
            tell(call.isAnswered ? "voipCallEnded" : "voipCallDeclined", ["call_id": call.id])
        }
        action.fulfill()
    }
}
