import { reactive } from 'vue'
import type { MediaSample, ProfileInterests, ProfilePhoto } from '#core/records/profile.ts'
import { emptyForm, type ProfileForm } from './form/fields.ts'

export type InterestList = 'interests' | 'hobbies' | 'music_genres' | 'movie_genres' | 'sports'

/** Older records name the address differently. */
export type OwnPhoto = ProfilePhoto & { caption?: string | null; PhotoUrl?: string }

const initial = () => ({
  /** Until start-up has ended, however it ended. */
  loading: true,
  /** There is a profile: a form that was never filled would empty it. */
  isFilled: false,
  /** Shows what others see. */
  isPreviewMode: false,

  profileForm: emptyForm() as ProfileForm,
  /** What the service has. */
  snapshot: emptyForm() as ProfileForm,
  emailVerified: false,
  isVerifiedIdentity: false,
  livenessVerified: false,

  userInterests: { interests: [], hobbies: [], music_genres: [], movie_genres: [], sports: [] } as Pick<
    ProfileInterests,
    InterestList
  >,
  interestsEdited: false,
  newInterest: '',
  /** The list whose input is open. */
  showAddInterest: null as InterestList | null,

  profileSaving: false,
  profileError: '',
  profileSuccess: '',
  /** As the service counts, in percent. */
  completenessPct: undefined as number | undefined,

  photoUploading: false,
  showPhotoRequiredBanner: false,

  /** Where to return to, when a closed gate sent the person here. */
  gateReturnTo: null as string | null,
  gateResumeAction: null as string | null,
  showGateReturnBanner: false,

  currentExplorerVideoUrl: null as string | null,
  currentExplorerVideoThumbnailUrl: null as string | null,
  samplePickerOpen: false,
  sampleActiveFilter: 'All',
  sampleSelected: null as MediaSample | null,
  sampleSaving: false,
  coverUploading: false,
})

/** What the page's features share. */
export const state = reactive(initial())

/** For tests. */
export const resetState = () => Object.assign(state, initial())
