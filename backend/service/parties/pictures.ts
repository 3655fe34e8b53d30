/*
 * Stores uploaded party files in memory and answers requests for pictures by name. An upload gets
 * a random name, which its address carries; a request looks among the uploads first and otherwise
 * draws the scene of a sample party as SVG, keeping the drawing for later requests.
 */
import { randomUUID } from 'node:crypto'
import { refuse, slot } from '../../kit.ts'
import { groupPicture } from '../../portraits/group.ts'
import { sentFile } from '../../sent-file.ts'
import type { World } from '../../world.ts'
import { sceneOf } from './samples.ts'

const MB = 1024 * 1024
const KINDS = {
  image: { limit: 10 * MB, wrong: 'This is not a picture.', large: 'Images must be under 10MB.' },
  video: { limit: 50 * MB, wrong: 'This is not a video.', large: 'Videos must be under 50MB.' },
}

const filesOf = slot(() => new Map<string, File>())

/** Keeps a file that somebody sent; returns where it is. Nobody finds it by guessing. */
export function keepFile(world: World, file: File, kind: keyof typeof KINDS = 'image'): string {
  const { limit, wrong, large } = KINDS[kind]
  if (!file.type.startsWith(`${kind}/`)) throw refuse(400, wrong)
  if (file.size > limit) throw refuse(413, large)
  const name = randomUUID()
  filesOf(world).set(name, file)
  return addressOf(name)
}
const addressOf = (name: string) => `/party-pictures/${name}`
/**
 * Cuts off the 16 characters of the path prefix to get the name. The address of a drawn sample
 * picture names no upload, so nothing is deleted for it.
 */
export const dropFile = (world: World, address: string | null | undefined) =>
  filesOf(world).delete(address?.slice(addressOf('').length) ?? '')

const drawn = new Map<string, string>()

/** A picture by its name: one that was sent, or a drawn one of the samples. */
export function pictureNamed(world: World, name = ''): Response {
  const file = filesOf(world).get(name)
  if (file) return sentFile(file, file.type)
  // Looked up even when the drawing is already kept: a name without a scene ends here and never
  // enters the cache.
  const scene = sceneOf(world, name)
  if (!scene) throw refuse(404, 'No such picture')
  const picture = drawn.get(name) ?? groupPicture(...scene)
  drawn.set(name, picture)
  return new Response(picture, {
    headers: { 'content-type': 'image/svg+xml', 'cache-control': 'public, max-age=86400' },
  })
}
