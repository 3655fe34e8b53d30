import { hasPlugin, platform, plugin } from '../native/phone.ts'

interface Button {
  id: 'VIEW_DATE' | 'DECLINE_DATE' | 'DECLINE_GAME'
  title: string
  /** Opens the app, where the person reads how it went. */
  foreground: true
  destructive?: boolean
}
const decline = (id: Button['id']): Button => ({ id, title: 'Decline', foreground: true, destructive: true })

/** By the category that a push names; it is called like the push's type. */
const buttons: Record<string, Button[]> = {
  date_request: [{ id: 'VIEW_DATE', title: 'View', foreground: true }, decline('DECLINE_DATE')],
  game_invite: [decline('DECLINE_GAME')],
}

interface ActionTypesPlugin {
  registerActionTypes(options: { types: { id: string; actions: Button[] }[] }): Promise<void>
}

/** An iPhone shows the buttons that the app has told it of, under pushes, too. Android's pushes have none. */
export async function registerButtons(): Promise<void> {
  if (platform() !== 'ios' || !hasPlugin('LocalNotifications')) return
  const types = Object.entries(buttons).map(([id, actions]) => ({ id, actions }))
  await plugin<ActionTypesPlugin>('LocalNotifications')
    .registerActionTypes({ types })
    .catch(() => {})
}
