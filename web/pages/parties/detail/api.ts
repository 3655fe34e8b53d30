/*
 * Sends the requests for one party's stories and gallery through `ask`, whose errors reach the
 * caller unchanged. Lists are brought to a plain array here, and uploads go out as forms.
 */
import type { Party, PartyPhoto, PartyStory } from '#core/records/parties.ts'
import { segment } from '#core/text/segment.ts'
import { ask } from '../ask.ts'

type PartyId = Party['party_id']

/** A reply without the list, or of another shape, is an empty one. */
function listIn<T>(reply: unknown, name: string): T[] {
  // `Object(reply)` makes an empty object of null, so reading the name gives undefined instead of
  // throwing.
  const list = Array.isArray(reply) ? reply : Object(reply)[name]
  // Empty entries go too: `{ stories: [null, story] }` gives `[story]`.
  return Array.isArray(list) ? list.filter(Boolean) : []
}

function formOf(fields: Record<string, string | File>): FormData {
  const form = new FormData()
  for (const [name, value] of Object.entries(fields)) form.set(name, value)
  return form
}

const stories = (id: PartyId) => `/api/party/${segment(id)}/stories`
export const fetchStories = async (id: PartyId) =>
  listIn<PartyStory>(await ask('GET', stories(id)), 'stories')
export const postStory = (id: PartyId, file: File) => ask('POST', stories(id), formOf({ file }))

const gallery = (id: PartyId) => `/api/party/gallery/${segment(id)}`
export const fetchGallery = async (id: PartyId) => listIn<PartyPhoto>(await ask('GET', gallery(id)), 'photos')
/**
 * Without a caption the form has no such field at all, rather than an empty one.
 */
export const addToGallery = (id: PartyId, file: File, caption: string) =>
  ask('POST', gallery(id), formOf({ file, ...(caption && { caption }) }))
export const removeFromGallery = (id: PartyId, photo: PartyPhoto['gallery_id']) =>
  ask('DELETE', `${gallery(id)}/${segment(photo)}`)
