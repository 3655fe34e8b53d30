/*
 * Opens the profile page and ties its listeners to the component's life. The form is filled as
 * soon as the profile is there; interests, photos, header and gates then load side by side, and
 * what depends on them follows. The query of the address decides which banners show. `begin` is
 * run here once and also handed back, so that the caller can run it again.
 */
import { onUnmounted } from 'vue'
import { whenBack } from '#core/page/when-back.ts'
import { ownPhotos } from '#core/profile/own-photos.ts'
import { useIsLeft } from '#ui/useIsLeft.ts'
import { useLater } from '#ui/useLater.ts'
import { useWindowEvent } from '#ui/useWindowEvent.ts'
import { useUnsaved } from '#web/frame/useUnsaved.ts'
import { showCompleteness, tellHeader } from '../changed.ts'
import { isEdited, populateProfileForm } from '../form/form.ts'
import { followInterests, loadInterests } from '../form/interests.ts'
import { closeLightbox, handleLightboxKeydown, wireLightbox } from '../photos/lightbox.ts'
import { updateCachedPhotos } from '../photos/photos.ts'
import { state } from '../state.ts'
import { closeSamplePicker } from '../visual/visual.ts'

/** Milliseconds until the page has been laid out. */
const LAID_OUT = 400

export function useStartUp() {
  const later = useLater()
  const isLeft = useIsLeft()
  const showPhotos = () =>
    later(() => {
      document.getElementById('photos-section')?.scrollIntoView({ behavior: 'smooth', block: 'start' })
    }, LAID_OUT)

  async function start() {
    const profile = await window.ProfileCache?.ensureAuthenticated()
    // Asked after each long wait: the person may have gone to another page meanwhile.
    if (!profile || isLeft()) return
    populateProfileForm(profile)
    // Settled, not all: one part that fails to load must not keep the others from showing.
    await Promise.allSettled([
      window.HeaderComponent?.ensureLoaded(),
      loadInterests(),
      ownPhotos.read(),
      window.FeatureGates?.ensureLoaded(),
    ])
    if (isLeft()) return
    showCompleteness()
    if (ownPhotos.value.value?.length) {
      await updateCachedPhotos()
      tellHeader()
    }
    const query = new URLSearchParams(location.search)
    if (query.get('require_photo') === '1') {
      state.showPhotoRequiredBanner = true
      showPhotos()
    }
    const returnTo = query.get('returnTo')
    // If the check is not there or says no, the address is dropped, together with the action to
    // resume.
    if (returnTo && window.NavigationUtils?.isSafeRedirectUrl?.(returnTo)) {
      state.gateReturnTo = returnTo
      state.gateResumeAction = query.get('resumeAction')
      state.showGateReturnBanner = true
      showPhotos()
    }
    wireLightbox()
  }

  async function begin() {
    state.loading = true
    // The error is caught here, so that `loading` ends after a failure too.
    await start().catch(error => console.error('Profile page init error:', error))
    state.loading = false
  }
  void begin()

  // Something else may have been changed on another device. What is being typed here stays.
  useWindowEvent('lu:profile-read', ({ detail }) => {
    // Before the first filling and during a save, the profile that was read is ignored.
    if (state.isFilled && !state.profileSaving) populateProfileForm(detail)
  })
  onUnmounted(whenBack(followInterests))

  useWindowEvent('keydown', handleLightboxKeydown)
  useUnsaved(() => isEdited.value)
  // The lightbox and the class on `body` lie outside this component, so they would stay behind
  // when it goes.
  onUnmounted(() => {
    closeLightbox()
    closeSamplePicker()
  })
  return { begin }
}
