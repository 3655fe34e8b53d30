import { type Component, defineAsyncComponent } from 'vue'

/** Milliseconds for which a new screen has the network to itself, before parts that nobody sees yet are fetched. */
export const SCREEN_FIRST = 1500
/** Milliseconds until a part that couldn't be fetched is asked for again. */
const PAUSE = 5000

/** Fetches a part of the app once it is needed. A moment without a network must not leave it out for good. */
export async function fetchPart<Part>(load: () => Promise<Part>): Promise<Part> {
  for (;;)
    try {
      return await load()
    } catch (error) {
      console.warn('[App] A part could not be fetched yet:', error)
      await new Promise(resolve => setTimeout(resolve, PAUSE))
    }
}

export const latePart = <Part extends Component>(load: () => Promise<{ default: Part }>): Part =>
  defineAsyncComponent(() => fetchPart(load)) as unknown as Part
