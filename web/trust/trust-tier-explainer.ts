/*
 * Puts the Vue component on `window`, for code that cannot import it.
 */
import TrustTierExplainer from './TrustTierExplainer.vue'

window.TrustTierExplainer = TrustTierExplainer
