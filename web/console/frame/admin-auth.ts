// Gives an administrator's profile, else null; a signed-in non-administrator goes to `/home`.
window.AdminAuth = {
  async ensureAdmin() {
    const profile = await window.ProfileCache?.ensureAuthenticated()
    if (!profile) return null
    if (profile.is_admin === true) return profile
    location.href = '/home'
    return null
  },
}
