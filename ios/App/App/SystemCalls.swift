import AVFoundation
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
    /// Changes of "mute" that the pages asked for.
    private var ownMutes: Set<UUID> = []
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
        guard let uuid = uuid(of: id), let call = calls[uuid] else { return }
        // Also after an answer on the system's screen: the pages may have loaded their ring sounds since.
        prepareSound(for: call)
        guard !call.isAnswered else { return }
        calls[uuid]?.isAnswered = true
        controller.request(CXTransaction(action: CXAnswerCallAction(call: uuid))) { _ in }
    }

    /// The pages' own button and the system's show the same.
    func mute(_ id: String, _ isMuted: Bool) {
        guard let uuid = uuid(of: id) else { return }
        let action = CXSetMutedCallAction(call: uuid, muted: isMuted)
        ownMutes.insert(action.uuid)
        controller.request(CXTransaction(action: action)) { _ in }
    }

    /// The ring sounds leave the app's sound without a microphone.
    private func prepareSound(for call: Call) {
        let mode: AVAudioSession.Mode = call.type == "video" ? .videoChat : .voiceChat
        try? AVAudioSession.sharedInstance().setCategory(.playAndRecord, mode: mode)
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
        func text(_ key: String) -> String { data[key].map { $0 is NSNull ? "" : "\($0)" } ?? "" }
        let call = Call(id: text("call_id"), name: text("caller_name"),
                        type: text("call_type") == "video" ? "video" : "audio", avatar: text("caller_avatar"))
        let known = self.uuid(of: call.id)
        let uuid = known ?? UUID()
        let update = CXCallUpdate()
        update.remoteHandle = CXHandle(type: .generic, value: call.name.isEmpty ? "Lumora" : call.name)
        update.hasVideo = call.type == "video"
        update.supportsHolding = false
        update.supportsGrouping = false
        update.supportsUngrouping = false
        update.supportsDTMF = false
        if known == nil { calls[uuid] = call }
        // Also for a call that rings already: the system wants a report for every push.
        provider.reportNewIncomingCall(with: uuid, update: update) { error in
            DispatchQueue.main.async {
                if known == nil {
                    // The system refuses a call, for example, while the phone is not to be disturbed.
                    if error != nil { self.calls[uuid] = nil } else { self.tell("voipCallReceived", ["call_id": call.id]) }
                }
                completion()
            }
        }
        // On a locked phone, the app that this push started has no window. The pages take the call without one.
        DispatchQueue.main.async { BridgeViewController.shared.loadViewIfNeeded() }
        guard known == nil else { return }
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
        if let call = calls[action.callUUID] { prepareSound(for: call) }
        if let call = calls[action.callUUID], !call.isAnswered {
            calls[action.callUUID]?.isAnswered = true
            tell("voipCallAnswered", [
                "call_id": call.id, "caller_name": call.name, "call_type": call.type, "caller_avatar": call.avatar
            ])
        }
        action.fulfill()
    }

    func provider(_ provider: CXProvider, perform action: CXSetMutedCallAction) {
        if ownMutes.remove(action.uuid) == nil, let call = calls[action.callUUID] {
            tell("voipCallMuted", ["call_id": call.id, "muted": action.isMuted])
        }
        action.fulfill()
    }

    /// The next ring obeys the phone's silent switch again.
    func provider(_ provider: CXProvider, didDeactivate audioSession: AVAudioSession) {
        try? audioSession.setCategory(.ambient, mode: .default)
    }

    func provider(_ provider: CXProvider, perform action: CXEndCallAction) {
        if let call = calls.removeValue(forKey: action.callUUID) {
            tell(call.isAnswered ? "voipCallEnded" : "voipCallDeclined", ["call_id": call.id])
        }
        action.fulfill()
    }
}
