import { hasPlugin, plugin } from './phone.ts'

interface Question {
  title: string
  message?: string
  /** What the button says that does it. */
  destructive: string
  cancel?: string
}
interface ActionSheetPlugin {
  showActions(options: object): Promise<{ index: number }>
}

async function isConfirmed({ title, message, destructive, cancel = 'Cancel' }: Question): Promise<boolean> {
  if (!hasPlugin('ActionSheet')) return window.confirm(`${title}\n${message ?? ''}`)
  const options = [
    { title: destructive, style: 'DESTRUCTIVE' },
    { title: cancel, style: 'CANCEL' },
  ]
  const { index } = await plugin<ActionSheetPlugin>('ActionSheet').showActions({ title, message, options })
  return index === 0
}

/** Runs `act` only if the person says so. A question that can't be asked is a no. */
async function showDestructive(question: Question, act: () => void): Promise<void> {
  if (await isConfirmed(question).catch(() => false)) act()
}

/** The phone's own question before something that can't be taken back. */
export const useDestructiveConfirm = () => ({ showDestructive })
