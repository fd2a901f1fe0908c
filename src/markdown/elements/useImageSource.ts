import { type SyntheticEvent, useEffect, useState } from 'react'

const placeholder = '/image-fallback.svg'

interface Failure {
  /** The first of the addresses that were tried. */
  first: string
  count: number
  image?: HTMLImageElement
}

/**
 * Props for an image that shows the first of its addresses that loads, or else a placeholder. Then all are tried again: when the
 * device is online again, and when somebody scrolls back to the image.
 */
export function useImageSource(first = '', ...others: string[]) {
  const [failure, setFailure] = useState<Failure>({ first, count: 0 })
  const count = failure.first === first ? failure.count : 0
  const lost = count > others.length ? failure.image : undefined

  useEffect(() => {
    if (!lost) return
    const tryAgain = () => setFailure({ first, count: 0 })
    let wasLeft = false
    const observer = new IntersectionObserver((entries) => {
      for (const { isIntersecting } of entries) {
        if (!isIntersecting) wasLeft = true
        else if (wasLeft) tryAgain()
      }
    })
    observer.observe(lost)
    window.addEventListener('online', tryAgain)
    return () => {
      observer.disconnect()
      window.removeEventListener('online', tryAgain)
    }
  }, [lost, first])

  return {
    src: [first, ...others][count] || placeholder,
    'data-failed': lost && '',
    onError: ({ currentTarget: image }: SyntheticEvent<HTMLImageElement>) =>
      setFailure({ first, count: count + 1, image }),
  }
}
