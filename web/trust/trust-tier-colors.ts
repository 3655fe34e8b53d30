import { tierVariable } from '#core/trust/tiers.ts'

window.TrustTierColors = {
  // Read at each call, since a sheet may give other values to the dark theme.
  get: tier =>
    getComputedStyle(document.documentElement)
      .getPropertyValue(tierVariable(tier ?? ''))
      .trim() || '#9ca3af',
}
