// Gives callers the page's own origin, read anew at each call.
window.getCanonicalOrigin = () => location.origin
