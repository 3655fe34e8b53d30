import type { ChatGiftEntry } from '#core/records/chat.ts'
import type { GiftCascade, GiftSendResult } from '#core/records/gifts.ts'
import type { ModerationCategory } from '#core/records/reports.ts'
import type { Form1099Record, TaxStatus, W9Submission } from '#core/records/tax.ts'
import type { Connection } from './realtime.ts'

/** `close` does nothing while none is open. */
interface Modal<Options> {
  open(options: Options): void
  close(): void
}

export interface ProfileModalOptions {
  profileSecureId: string
  nickname?: string | null
  profileImage?: string | null
  userId?: number | string | null
  onlineStatus?: boolean | string | null
  /** "messages": the viewer is on the messages page already. */
  context?: string
}

export interface ReportModalOptions {
  /** Preferred to the secure id when both are given. */
  userId?: number | null
  profileSecureId?: string | null
  userNickname?: string | null
  /** What the report is about, when it comes from a flagged message. */
  prefill?: {
    category?: ModerationCategory | null
    excerpt?: string | null
    message_id?: number | string
  } | null
  onSubmitted?: () => void
}

export interface GiftModalOptions {
  receiverSecureId: string
  receiverName?: string | null
  /** The result is missing when only the wallet tells that the gift was paid. */
  onSuccess?: (result?: GiftSendResult) => void
}

export interface GiftRevealOptions {
  /** What is missing has a word in its place. */
  giftData: Partial<ChatGiftEntry>
  senderName?: string | null
  /** It was opened before: no celebration. */
  isReplay?: boolean
  // Both answers leave the overlay to the caller's `hide`.
  onSendBack?: () => unknown
  onThanks?: () => unknown
}

export interface GiftCascadeModule {
  /** Shows what a connection tells. */
  init(connection: Connection | null | undefined): void
  /** One at a time: what comes meanwhile is dropped. */
  trigger(gift?: Partial<GiftCascade> | null): void
}

export interface DateInviteOptions {
  /** At least one of the two ids. */
  userId?: number | null
  profileSecureId?: string | null
  userNickname: string
  /** The receiver hasn't answered an earlier invitation yet: the form can't be sent. */
  hasPendingInvite?: boolean
  onSubmitted?: () => void
}

export interface DateFeedbackOptions {
  scheduledDateId: number
  otherUserNickname: string
  onSubmitted?: () => void
}

export interface PartyFeedbackOptions {
  partyId: number
  partyTitle: string
  hostNickname: string
  onSubmitted?: () => void
}

export interface TaxComplianceModule {
  getTaxStatus(): Promise<TaxStatus>
  submitW9(data: W9Submission): Promise<unknown>
  get1099(year: number): Promise<Form1099Record>
  /** Whether it was a refusal for missing tax information, which this answers by itself. */
  handleCashoutGateError(error?: unknown): boolean
}

export interface GeocodeResult {
  name: string
  address: string
  lat: number | null
  lng: number | null
}
export interface GeocodeOptions {
  /** "lng,lat", or "ip" for the caller's place in the network. */
  proximity?: string
}
export interface GeocodeModule {
  MIN_QUERY_LENGTH: number
  MAX_RESULTS: number
  DEBOUNCE_MS: number
  MAPBOX_URL: string
  PHOTON_URL: string
  readonly lastProvider: 'mapbox' | 'photon' | null
  getMapboxToken(): string
  /** Never rejects: a failure gives an empty list. */
  searchAddress(query?: string | null, options?: GeocodeOptions): Promise<GeocodeResult[]>
  /** For every key press: only the last one of a burst is searched, and all of them get its list. */
  searchAddressDebounced(query?: string | null, options?: GeocodeOptions): Promise<GeocodeResult[]>
  cancelPending(): void
}

declare global {
  interface Window {
    ProfileModal?: Modal<ProfileModalOptions>
    ReportModal?: Modal<ReportModalOptions>
    GiftingUtils?: { openGiftModal(options: GiftModalOptions): Promise<void>; close(): void }
    GiftRevealOverlay?: { show(options: GiftRevealOptions): void; hide(): void }
    GiftCascade?: GiftCascadeModule
    DateInviteModal?: Modal<DateInviteOptions>
    DateFeedbackModal?: Modal<DateFeedbackOptions>
    PartyFeedbackModal?: Modal<PartyFeedbackOptions>
    TaxComplianceUtils?: TaxComplianceModule
    GeocodeUtils?: GeocodeModule
  }
}
