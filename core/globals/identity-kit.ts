/** The identity service's page script, as far as we use it. It shows its own steps. */
export interface IdentityKit {
  accessToken(token: string): IdentityKit
  build(): IdentityKit
  on(
    event: 'idCheck.onStepCompleted' | 'idCheck.onApplicantSubmitted' | 'idCheck.onError',
    listener: (payload?: { applicantId?: string }) => unknown,
  ): unknown
  launch(): unknown
  cleanup?(): unknown
}

declare global {
  interface Window {
    SumsubWebSdk?: new () => IdentityKit
  }
}
