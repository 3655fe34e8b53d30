const PHONE = /Android|webOS|iPhone|iPad|iPod|BlackBerry|IEMobile|Opera Mini/i

/** A phone or tablet by its name, or any small screen that is touched. */
export const isMobile = (): boolean =>
  PHONE.test(navigator.userAgent) || (window.innerWidth < 768 && 'ontouchstart' in window)
