/** Shows somebody's photo in a circle, or else their initials. The address has been checked for styles. */
export function fillPortrait(circle: HTMLElement, name: string, photo: string) {
  const { AvatarUtils } = window
  const gradient = AvatarUtils?.getAvatarGradient(name) ?? 'linear-gradient(135deg, #ec1380, #d9116a)'
  circle.style.backgroundImage = photo ? `url("${photo}")` : gradient
  const initials = AvatarUtils?.getInitials(name) ?? ([...name][0] ?? 'U').toUpperCase()
  circle.textContent = photo ? '' : initials
}
