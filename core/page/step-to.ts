/** Where an arrow key, Home or End leads in a list of controls; after the last one comes the first. */
export function stepTo(key: string, controls: HTMLElement[]): HTMLElement | undefined {
  const at = controls.indexOf(document.activeElement as HTMLElement)
  if (key === 'ArrowDown') return controls[(at + 1) % controls.length]
  if (key === 'ArrowUp') return controls.at(at > 0 ? at - 1 : -1)
  if (key === 'Home') return controls[0]
  if (key === 'End') return controls.at(-1)
}
