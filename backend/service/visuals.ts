import type { DiscoveryVisual, MediaSample } from '#core/records/profile.ts'
import type { SettingName } from '../portraits/settings.ts'

const clip = (name: string, label: string, category: string, type: string) => ({
  id: name,
  label,
  category,
  type,
  video_url: `/static/visuals/${name}.webm`,
  thumbnail_url: `/static/visuals/${name}.webp`,
})
const cover = (name: SettingName, label: string) => ({
  id: name,
  label,
  category: 'Cover Image',
  type: 'thumbnail',
  thumbnail_url: `/static/covers/${name}.svg`,
})

/** What anybody can put on their card. */
export const samples: MediaSample[] = [
  clip('sea', 'Evening at the sea', 'Lifestyle', 'video'),
  clip('coffee', 'Morning coffee', 'Lifestyle', 'video'),
  clip('lights', 'City lights', 'Lifestyle', 'video'),
  clip('hearts', 'Floating hearts', 'Animated', 'animated'),
  clip('aurora', 'Northern lights', 'Animated', 'animated'),
  cover('hills', 'Into the hills'),
  cover('greenhouse', 'Greenhouse'),
  cover('books', 'Among books'),
  cover('street', 'Old town'),
]

/** One in so many people in the crowd has a clip of themselves on their card; `build/card-clips.ts` films them. */
const HAVE_ONE = 40
export const ownClip = (id: number, nickname: string): Partial<DiscoveryVisual> =>
  id % HAVE_ONE === 10 ? { explorer_video_url: `/static/visuals/${nickname}.webm` } : {}
