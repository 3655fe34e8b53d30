import type { AccessTokenClaims } from '#core/records/auth.ts'
import type { OwnProfile } from '#core/records/profile.ts'
import type { SiteNavigation } from './navigation.ts'

/** What the phone's shell puts on the window. */
export interface NativeBridge {
  isNativePlatform?(): boolean
  getPlatform?(): string
  Plugins?: Record<string, unknown>
}

/** Runtime configuration, built once when its module loads. */
export interface AppConfigRecord {
  API_BASE_URL: string
  API_CONFIG_ERROR: string
  isDevelopment: boolean
  isMobile: boolean
  nativeBridge: NativeBridge | null
  nativePlugins: Record<
    'Geolocation' | 'Camera' | 'Device' | 'Browser' | 'StatusBar' | 'SplashScreen',
    unknown
  >
  getDeviceFingerprint: () => string
  TURNSTILE_SITE_KEY: string
  LIVENESS_PROVIDER: string
  SUMSUB_APP_TOKEN: string
  GIPHY_API_KEY: string
  GIPHY_API_KEY_IOS: string
  GIPHY_API_KEY_ANDROID: string
  MAPBOX_ACCESS_TOKEN: string
  TURN_URL: string
  TURN_USERNAME: string
  TURN_CREDENTIAL: string
  /** The public web site, where a deployment names it. The first one that is set counts. */
  PUBLIC_WEB_ORIGIN?: string
  WEB_ORIGIN?: string
}

export interface SignedIn {
  success: true
  token: string
  userId: number | undefined
  nickname: string
}
export type LoginResult =
  | (SignedIn & { email: string })
  | { success: false; mfaRequired: true; pendingId: string; error?: undefined }
  | { success: false; error: string; mfaRequired?: undefined }
/** `error` is the backend's code; only without a usable reply is it a text for people, and `message` is absent. */
export type MfaVerifyResult = SignedIn | { success: false; error: string | null; message?: string }
export interface RestoredSession {
  success: true
  token: string | undefined
  userId: number | undefined
}
export interface AuthUtilsModule {
  /** Whether the session is believed valid. */
  authed: boolean
  /** When a refresh or a restore last got no answer (ms since the epoch): the stored session may still be good. */
  _unansweredAt: number
  getAPI(): string
  getFingerprint(): string
  isMobile(): boolean
  isTokenValid(token: string | null | undefined): boolean
  decodeToken(token: string | null | undefined): AccessTokenClaims | null
  getStoredToken(): string | null
  setStoredToken(token: string | null | undefined): void
  getRefreshToken(): string | null
  setRefreshToken(token: string | null | undefined): void
  /** Doesn't store the access token: the caller does. */
  restoreSession(): Promise<RestoredSession | null>
  login(email: string, password: string): Promise<LoginResult>
  verifyMFA(pendingId: string, code: string): Promise<MfaVerifyResult>
  /** `isWished` is false where the session came to its end by itself. */
  logout(isWished?: boolean): void
  getUserIdFromToken(token: string | null | undefined): number | string | null
  isAuthenticated(): boolean
  initializeAuth(): Promise<void>
}

export interface RequestOptions extends RequestInit {
  timeoutMs?: number
  /** Goes out now or not at all: without network it fails instead of waiting for one. */
  now?: boolean
}

/** A write made without network, waiting to be sent. */
export interface QueuedRequest {
  endpoint: string
  options: RequestOptions
  /** Id of the person who made it. */
  owner: number | string | null
  resolve(reply: Response | Promise<Response>): void
  reject(error: unknown): void
}

export interface ApiUtilsModule {
  _isOffline: boolean
  _offlineQueue: QueuedRequest[]
  _redirecting: boolean
  /** The person ends every session of the account right now: that this one ends is no news to them. */
  _isLeaving?: boolean
  _refreshPromise: Promise<boolean> | null
  getAPI(): string
  getToken(): string | null
  request(endpoint: string, options?: RequestOptions): Promise<Response>
  // The replies' shapes are the callers' own records.
  get<T = unknown>(endpoint: string, options?: RequestOptions): Promise<T>
  post<T = unknown>(endpoint: string, data?: unknown, options?: RequestOptions): Promise<T>
  put<T = unknown>(endpoint: string, data?: unknown, options?: RequestOptions): Promise<T>
  patch<T = unknown>(endpoint: string, data?: unknown, options?: RequestOptions): Promise<T>
  delete<T = unknown>(endpoint: string, options?: RequestOptions): Promise<T>
  upload<T = unknown>(endpoint: string, formData: FormData, options?: RequestOptions): Promise<T>
  setOffline(offline: boolean): void
  refreshToken(): Promise<boolean>
  /** Whether the stored session ends on purpose: whoever hears of its end says nothing and leads nowhere. */
  isAuthHandoffInFlight(): boolean
  resetRedirectFlag(): void
  friendlyDetail(detail: unknown): string | null
  friendlyError(source: unknown, fallback?: unknown): string
  _attemptTokenRefresh(): Promise<boolean>
  /** Ends the session on this device and leads to the sign-in. */
  _handleAuthFailure(detail?: string): void
  /** Rejects the writes that wait for the network: their session has ended. */
  _dropQueue(): void
  _buildSafeErrorMessage(body: unknown, fallback: string): string
}

/** What `ApiUtils` rejects with. */
export interface ApiErrorShape extends Error {
  status?: number
  detail?: unknown
  rawDetail?: unknown
  isTimeout?: boolean
  isOffline?: boolean
}

export interface ProfileCacheModule {
  _cache: OwnProfile | null
  _cacheTimestamp: number | null
  _fetchPromise: Promise<OwnProfile | null> | null
  _redirecting: boolean
  _sessionRestoreAttempted: boolean
  _lastFailedAt: number | null
  /** The access token that the backend refused for good. After any other failure, the session may still stand. */
  _refusedToken: string | null
  readonly CACHE_TTL: number
  readonly NEGATIVE_CACHE_TTL: number
  _fetchProfile(skipAuthRedirect?: boolean): Promise<OwnProfile | null>
  _tryRestoreSession(): Promise<boolean>
  _handleAuthFailure(detail?: string): void
  getProfile(options?: { forceRefresh?: boolean; skipAuthRedirect?: boolean }): Promise<OwnProfile | null>
  ensureAuthenticated(): Promise<OwnProfile | null>
  getUserLocation(): Promise<{ latitude: number; longitude: number }>
  clearCache(): void
  updateCache(profile: OwnProfile | null | undefined): void
  isCacheValid(): boolean
  resetRedirectFlag(): void
  getAPI(): string
}

/** The app's own module has the first three members only: test for every other one before use. */
export interface NavigationUtilsModule extends Partial<SiteNavigation> {
  navigateTo(page: string, query?: Record<string, unknown>): unknown
  redirectToLogin(returnUrl?: string): unknown
  redirectToHome(): unknown
}

declare global {
  interface Window {
    AppConfig?: AppConfigRecord
    Capacitor?: NativeBridge
    AuthUtils?: AuthUtilsModule
    ApiUtils?: ApiUtilsModule
    ProfileCache?: ProfileCacheModule
    NavigationUtils?: NavigationUtilsModule
    getAPI?: () => string
    getCanonicalOrigin?: () => string
    NATIVE_API_URL?: string
    __LU_FORCE_EMPTY_API_URL__?: boolean
    __LU_API_CONFIG_ERROR__?: string
    __LU_MOBILE_SPA__?: boolean
    /** Only the app has it: both 401 teardowns call it right after they removed the stored tokens. */
    __luClearNativeTokens?: () => Promise<void>
    /**
     * Only the app has it: called after `jwt` or `refresh_token` was written or removed in local storage,
     * wherever that happens (sign-in, refresh, restore), so that the phone's own copies follow.
     */
    __luTokensChanged?: () => void
  }
  interface WindowEventMap {
    'lu:login-success': CustomEvent
    /** The person's own profile as it is now: another device may have changed it. */
    'lu:profile-read': CustomEvent<OwnProfile>
    /** Heard through `core/page/session-end.ts` only, as the next one. */
    'lu:session-ending': CustomEvent<{ accessToken: string | null }>
    'lu:logout': CustomEvent
    'lu:token-expired': CustomEvent
  }
}
