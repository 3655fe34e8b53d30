import { useToast } from '#ui/useToast.ts'
import { askFirst } from '#web/modal/ask-first.ts'
import { state } from '../state.ts'
import { populateProfileForm } from './form.ts'
import { loadInterests } from './interests.ts'

export async function discardChanges() {
  const isSure = await askFirst('Are you sure you want to discard all unsaved changes?', 'Discard Changes', {
    confirmText: 'Discard',
    cancelText: 'Keep Editing',
  })
  if (isSure) doDiscardChanges()
}

export function doDiscardChanges() {
  state.profileForm = { ...state.snapshot }
  state.newInterest = ''
  void refreshProfile()
  void loadInterests()
  useToast().show('Changes discarded', 'info')
}

export async function refreshProfile() {
  try {
    const profile = await window.ProfileCache?.getProfile({ forceRefresh: true })
    if (profile) populateProfileForm(profile)
    else state.profileError = 'Failed to load profile data'
  } catch (error) {
    console.error('Failed to refresh profile:', error)
    state.profileError = 'Network error while loading profile'
  }
}
