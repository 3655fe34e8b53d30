/** Milliseconds after which a page that has loaded has also asked for what it shows. */
const SETTLED = 2000

/** Runs once the page stands: before, recorded sounds would take the network from its scripts. */
export function afterPage(run: () => unknown) {
  const later = () => setTimeout(run, SETTLED)
  if (document.readyState === 'complete') later()
  else window.addEventListener('load', later, { once: true })
}
