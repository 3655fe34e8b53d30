import type { Component } from 'vue'

declare global {
  interface Window {
    /** A tier's colour as the page's style sheets have it. */
    TrustTierColors?: { get(tier?: string | null): string }
    // Components that a page registers under a tag of its own.
    TrustTierExplainer?: Component
    EducationTip?: Component
    SafetyChecklist?: Component
    CustomSelectComponent?: Component
    /** Keys of the tips dismissed on this device. Whoever needs it first reads it from local storage. */
    _educationDismissed?: Set<string>
  }
}
