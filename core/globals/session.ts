import type { AccessTokenClaims, AuthTokenResponse } from '#core/records/auth.ts'
import type { OwnProfile } from '#core/records/profile.ts'

/** Runtime configuration, built once when its module loads. */
export interface AppConfigRecord {
  API_BASE_URL: string
  API_CONFIG_ERROR: string
  isDevelopment: boolean
  isMobile: boolean
  nativeBridge: unknown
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
}

export type LoginResult = { success: boolean; error?: string } & Partial<AuthTokenResponse> &
  Record<string, unknown>
export interface AuthUtilsModule {
  authed: boolean
  getAPI(): string
  getFingerprint(): string
  isMobile(): boolean
  isTokenValid(token: string | null | undefined): boolean
  decodeToken(token: string | null | undefined): AccessTokenClaims | null
  getStoredToken(): string | null
  setStoredToken(token: string | null | undefined): void
  getRefreshToken(): string | null
  setRefreshToken(token: string | null | undefined): void
  restoreSession(): Promise<unknown>
  login(email: string, password: string): Promise<LoginResult>
  verifyMFA(pendingId: string, code: string): Promise<LoginResult>
  logout(): void
  getUserIdFromToken(token: string | null | undefined): number | string | null
  isAuthenticated(): boolean
  initializeAuth(): Promise<void>
}

export interface RequestOptions extends Omit<RequestInit, 'body'> {
  body?: BodyInit | null
  timeoutMs?: number
  [more: string]: unknown
}
export interface ApiUtilsModule {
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
  isAuthHandoffInFlight(): boolean
  resetRedirectFlag(): void
  _handleAuthFailure(detail?: string): void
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
  _redirecting: boolean
  getProfile(options?: { forceRefresh?: boolean; skipAuthRedirect?: boolean }): Promise<OwnProfile | null>
  ensureAuthenticated(): Promise<OwnProfile | null>
  getUserLocation(): Promise<{ latitude: number; longitude: number }>
  clearCache(): void
  updateCache(profile: OwnProfile | null | undefined): void
  isCacheValid(): boolean
  resetRedirectFlag(): void
  getAPI(): string
}

export interface NavigationUtilsModule {
  navigateTo(page: string, query?: Record<string, unknown>): unknown
  redirectToLogin(returnUrl?: string): unknown
  redirectToHome(): unknown
  // The site's module has more; the app's stand-in has these three only, so test before use.
  [more: string]: unknown
}

declare global {
  interface Window {
    AppConfig?: AppConfigRecord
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
    __luClearNativeTokens?: () => Promise<void>
  }
  interface WindowEventMap {
    'lu:login-success': CustomEvent
    'lu:logout': CustomEvent
    'lu:token-expired': CustomEvent
  }
}
