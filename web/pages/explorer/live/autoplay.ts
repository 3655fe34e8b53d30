import { onBeforeUnmount, onMounted, type Ref } from 'vue'

/** The part of a video that must be seen for it to play. */
const SEEN = 0.8

/** All videos of the page, so that one plays at a time. */
const videos = new Set<HTMLVideoElement>()
let observer: IntersectionObserver | undefined

function follow(entries: IntersectionObserverEntry[]) {
  for (const { target, isIntersecting, intersectionRatio } of entries) {
    const video = target as HTMLVideoElement
    if (!video.getAttribute('src') && video.dataset.src) video.src = video.dataset.src
    if (isIntersecting && intersectionRatio >= SEEN) {
      for (const other of videos) if (other !== video) other.pause()
      // The browser may refuse.
      video.play().catch(() => {})
    } else video.pause()
  }
}

/** Plays a card's video as long as it is in view. Its address waits in `data-src` until the browser looks at it. */
export function useAutoplay(video: Readonly<Ref<HTMLVideoElement | null>>) {
  let own: HTMLVideoElement | null = null
  onMounted(() => {
    own = video.value
    if (!own || !('IntersectionObserver' in window)) return
    observer ??= new IntersectionObserver(follow, { threshold: [0, SEEN] })
    videos.add(own)
    observer.observe(own)
  })
  onBeforeUnmount(() => {
    if (!own) return
    observer?.unobserve(own)
    videos.delete(own)
    own.pause()
  })
}
