/*
 * Drives the photo lightbox by writing straight into elements that stand outside the Vue
 * application. Opening and stepping both go through `show`, which records the photo in `lightbox`
 * and then has `update` redraw the elements from it. The list is `shownPhotos`, so index and
 * counter follow its order. Closing empties the state, hides the layer and gives back the held
 * attention.
 */
import { reactive } from 'vue'
import { shownPhotos } from '#core/profile/own-photos.ts'
import { type Attention, holdAttention } from '#web/modal/attention.ts'
import { type OwnPhoto, state } from '../state.ts'
import { addressOf, deletePhoto, setPrimaryPhoto } from './photos.ts'

// It stands in the page beside the application, so that it lies over everything, and is driven by its elements' ids.

interface ShownPhoto {
  id: OwnPhoto['id']
  photo_url: string
  caption: string | null
  is_primary: boolean
}
export const lightbox = reactive({
  lightboxOpen: false,
  /** In `shownPhotos`. */
  lightboxIndex: 0,
  lightboxPhoto: null as ShownPhoto | null,
})

const find = <E extends HTMLElement>(id: string) => document.getElementById(id) as E | null
/**
 * An id that is not in the page is passed over, so a page may leave elements out.
 */
const showIf = (id: string, isShown: boolean) => find(id)?.classList.toggle('hidden', !isShown)

/**
 * Set while the lightbox holds the attention, and undefined otherwise.
 */
let attention: Attention | undefined

function show(index: number) {
  const photo: OwnPhoto | undefined = shownPhotos.value[index]
  // An index outside the list changes nothing: the photo shown before stays.
  if (!photo) return
  const { id, caption, is_primary } = photo
  lightbox.lightboxIndex = index
  lightbox.lightboxPhoto = {
    id,
    photo_url: addressOf(photo),
    caption: caption || null,
    is_primary: !!is_primary,
  }
  update(lightbox.lightboxPhoto)
}

function update({ photo_url, caption, is_primary }: ShownPhoto) {
  const count = shownPhotos.value.length
  showIf('profile-photo-lightbox', true)
  const image = find<HTMLImageElement>('lightbox-image')
  if (image) Object.assign(image, { src: photo_url, alt: caption ?? 'Profile photo' })
  const counter = find('lightbox-counter')
  if (counter) counter.textContent = `${lightbox.lightboxIndex + 1} / ${count}`
  const text = find('lightbox-caption')
  if (text) text.textContent = caption
  showIf('lightbox-caption', !!caption)
  showIf('lightbox-prev-btn', count > 1)
  showIf('lightbox-next-btn', count > 1)
  // In preview the person sees what others see, so the actions go.
  showIf('lightbox-actions', !state.isPreviewMode)
  showIf('lightbox-set-primary-btn', !is_primary)
  showIf('lightbox-is-primary-btn', is_primary)
}

export function openPhotoEditor(photo: OwnPhoto | undefined) {
  if (!photo) return
  const place = shownPhotos.value.findIndex(({ id }) => id === photo.id)
  lightbox.lightboxOpen = true
  // A photo that is not in the list gives -1, and the first one is shown instead.
  show(Math.max(place, 0))
  const layer = find('profile-photo-lightbox')
  // Opening another photo while the layer is open keeps the first hold, so that one release is
  // enough.
  if (layer) attention ??= holdAttention(layer, layer, closeLightbox)
}

export function closeLightbox() {
  lightbox.lightboxOpen = false
  lightbox.lightboxPhoto = null
  showIf('profile-photo-lightbox', false)
  attention?.release()
  // Without this, `??=` would find the old hold at the next opening and take no new one.
  attention = undefined
}

function step(by: number) {
  const count = shownPhotos.value.length
  // Adding `count` keeps the remainder from going negative: from the first of three, (0 - 1 + 3) %
  // 3 is 2, the last.
  if (count > 1) show((lightbox.lightboxIndex + by + count) % count)
}
export const lightboxPrev = () => step(-1)
export const lightboxNext = () => step(1)

export function handleLightboxKeydown({ key }: KeyboardEvent) {
  if (!lightbox.lightboxOpen) return
  if (key === 'Escape') closeLightbox()
  else if (key === 'ArrowLeft') lightboxPrev()
  else if (key === 'ArrowRight') lightboxNext()
}

/** Closes at once: what it leads to shows over the page. */
const withShown = (run: (id: OwnPhoto['id']) => unknown) => () => {
  // Taken out before closing, because `closeLightbox` sets it to null.
  const { lightboxPhoto } = lightbox
  closeLightbox()
  if (lightboxPhoto) void run(lightboxPhoto.id)
}

export function wireLightbox() {
  const buttons = {
    'lightbox-close-btn': closeLightbox,
    'lightbox-prev-btn': lightboxPrev,
    'lightbox-next-btn': lightboxNext,
    'lightbox-set-primary-btn': withShown(setPrimaryPhoto),
    'lightbox-delete-btn': withShown(deletePhoto),
  }
  for (const [id, run] of Object.entries(buttons)) find(id)?.addEventListener('click', run)
}
