/*
 * Offers Vue widgets under a title, with no buttons to press.
 */
import type { Subject } from '../subject.ts'
import AvatarWidgets from './AvatarWidgets.vue'

export default { title: 'Avatars', widgets: AvatarWidgets } satisfies Subject
