import type { DisconnectReason, LocalTrack, Participant, Room, Track } from 'livekit-client'
import { readonly, ref, shallowReactive, shallowReadonly, shallowRef } from 'vue'
import type { MediaRoomToken } from '#core/records/live.ts'
import { newMediaRoom } from './client.ts'

/** Somebody who sends or receives. Replaced as a whole with every change. */
export interface MediaParticipant {
  /** The `profile_secure_id`. */
  identity: string
  /** Nothing while the camera is off. */
  videoTrack: Track | null
  audioTrack: Track | null
  /** Also without a microphone. */
  micMuted: boolean
  isLocal: boolean
}
export type FacingMode = 'user' | 'environment'

const CAMERA = 'camera' as Track.Source.Camera
const MICROPHONE = 'microphone' as Track.Source.Microphone
const TAKEN_OVER = 2 as DisconnectReason.DUPLICATE_IDENTITY

function describe(participant: Participant): MediaParticipant {
  const camera = participant.getTrackPublication(CAMERA)
  const microphone = participant.getTrackPublication(MICROPHONE)
  return {
    identity: participant.identity,
    videoTrack: (!camera?.isMuted && camera?.track) || null,
    audioTrack: microphone?.track ?? null,
    micMuted: microphone?.isMuted ?? true,
    isLocal: participant.isLocal,
  }
}

/**
 * Sound and pictures of one live room at a time, and one's own in it. `onLost` hears when the connection has ended by
 * itself, and whether the person was publishing.
 */
export function useLiveRoom(onLost?: (wasPublishing: boolean) => void) {
  const room = shallowRef<Room | null>(null)
  const participants = shallowReactive(new Map<string, MediaParticipant>())
  const activeSpeakers = shallowReactive(new Set<string>())
  const isPublishing = ref(false)
  /** Which camera shows oneself: "user" is the one at the screen's side. */
  const currentFacingMode = ref<FacingMode>('user')
  const reconnecting = ref(false)
  /** The same person has entered from another device. */
  const isTakenOver = ref(false)

  /** Counts the wishes to send something, or nothing more. */
  let turn = 0
  /** What is on and doesn't go out yet. */
  const starting = new Set<LocalTrack>()
  function switchOff(): number {
    for (const track of starting) track.stop()
    starting.clear()
    return ++turn
  }

  const refresh = (one: Participant) => participants.set(one.identity, describe(one))
  function forgetAll() {
    switchOff()
    participants.clear()
    activeSpeakers.clear()
    isPublishing.value = false
    reconnecting.value = false
  }

  /** A room that was left still tells of itself for a moment: nobody listens any more. */
  function listen(to: Room) {
    const ifCurrent =
      <Args extends unknown[]>(act: (...args: Args) => void) =>
      (...args: Args) => {
        if (room.value === to) act(...args)
      }
    const refreshOthers = ifCurrent(() => to.remoteParticipants.forEach(refresh))
    const refreshSelf = ifCurrent(() => void refresh(to.localParticipant))
    const refreshOwner = ifCurrent((_track: unknown, owner: Participant) => void refresh(owner))
    to.on('trackSubscribed', refreshOthers)
      .on('trackUnsubscribed', refreshOthers)
      .on('localTrackPublished', refreshSelf)
      .on('localTrackUnpublished', refreshSelf)
      .on(
        'participantConnected',
        ifCurrent(one => void refresh(one)),
      )
      .on(
        'participantDisconnected',
        ifCurrent(({ identity }) => {
          participants.delete(identity)
          activeSpeakers.delete(identity)
        }),
      )
      .on('trackMuted', refreshOwner)
      .on('trackUnmuted', refreshOwner)
      .on(
        'activeSpeakersChanged',
        ifCurrent(speakers => {
          activeSpeakers.clear()
          for (const { identity } of speakers) activeSpeakers.add(identity)
        }),
      )
      .on(
        'reconnecting',
        ifCurrent(() => {
          reconnecting.value = true
        }),
      )
      .on(
        'reconnected',
        ifCurrent(() => {
          reconnecting.value = false
          refreshOthers()
          refreshSelf()
        }),
      )
      .on(
        'disconnected',
        ifCurrent(reason => {
          const wasPublishing = isPublishing.value
          room.value = null
          forgetAll()
          isTakenOver.value = reason === TAKEN_OVER
          onLost?.(wasPublishing)
        }),
      )
  }

  /**
   * Leaves no earlier room: whoever calls has done that. Rejects when the server can't be reached or refuses, and when
   * `signal` says that nobody wants to go there any more.
   */
  async function connect({ url, token }: MediaRoomToken, signal?: AbortSignal): Promise<Room> {
    const made = await newMediaRoom()
    signal?.throwIfAborted()
    listen(made)
    const abort = () => void made.disconnect()
    signal?.addEventListener('abort', abort)
    try {
      await made.connect(url, token)
    } finally {
      signal?.removeEventListener('abort', abort)
    }
    if (signal?.aborted) await made.disconnect()
    signal?.throwIfAborted()
    room.value = made
    made.remoteParticipants.forEach(refresh)
    refresh(made.localParticipant)
    return made
  }

  /**
   * Switches on what is to be sent, one after the other. The person may be gone before they have allowed it: then it goes
   * off again at once. Left to itself, the client would keep it on for as long as it waits for a connection.
   */
  async function publish(...devices: ('video' | 'audio')[]) {
    const current = room.value
    if (!current) return
    const { localParticipant } = current
    const mine = switchOff()
    try {
      for (const device of devices) {
        const facingMode = currentFacingMode.value
        const tracks = await localParticipant.createTracks({ [device]: device === 'audio' || { facingMode } })
        if (mine !== turn) return tracks.forEach(track => void track.stop())
        for (const track of tracks) {
          starting.add(track)
          await localParticipant.publishTrack(track)
          if (mine !== turn) return void (await track.mute())
          starting.delete(track)
        }
      }
    } catch (error) {
      if (mine !== turn) return
      throw error
    }
    isPublishing.value = true
    refresh(localParticipant)
  }
  /** `silent`: the microphone stays off until somebody switches it on. */
  const sound = (silent?: boolean) => (silent ? [] : (['audio'] as const))
  const publishCamera = (silent?: boolean) => publish('video', ...sound(silent))
  const publishMic = (silent?: boolean) => publish(...sound(silent))

  async function unpublish(): Promise<void> {
    switchOff()
    isPublishing.value = false
    const current = room.value
    if (!current) return
    const { localParticipant } = current
    await localParticipant.setCameraEnabled(false)
    await localParticipant.setMicrophoneEnabled(false)
    // Muted, it would still listen.
    localParticipant.getTrackPublication(MICROPHONE)?.track?.stop()
    if (room.value === current) refresh(localParticipant)
  }

  async function flipCamera(): Promise<void> {
    const current = room.value
    // One that is still being switched on has been asked for already.
    if (!current || !isPublishing.value) return
    const facingMode = currentFacingMode.value === 'user' ? 'environment' : 'user'
    currentFacingMode.value = facingMode
    const { localParticipant } = current
    const track = localParticipant.getTrackPublication(CAMERA)?.videoTrack
    if (track) await track.restartTrack({ ...current.options.videoCaptureDefaults, facingMode })
    else await localParticipant.setCameraEnabled(true, { facingMode })
    if (room.value === current) refresh(localParticipant)
  }

  /** A new stream begins with its host. */
  function faceUser() {
    currentFacingMode.value = 'user'
  }

  /** Nobody waits: the own entry follows. */
  function setMicEnabled(enabled: boolean) {
    room.value?.localParticipant.setMicrophoneEnabled(enabled).catch(error => {
      console.warn('[Live] The microphone could not be switched:', error)
    })
  }

  async function disconnect(): Promise<void> {
    const left = room.value
    room.value = null
    forgetAll()
    await left?.disconnect()
  }

  return {
    room: shallowReadonly(room),
    participants,
    activeSpeakers,
    isPublishing: readonly(isPublishing),
    currentFacingMode: readonly(currentFacingMode),
    reconnecting: readonly(reconnecting),
    isTakenOver,
    connect,
    publishCamera,
    publishMic,
    unpublish,
    flipCamera,
    faceUser,
    setMicEnabled,
    disconnect,
  }
}
