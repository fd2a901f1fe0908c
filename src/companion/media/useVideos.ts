import { useEffect, useState } from 'react'
import { useMediaQuery } from '../../platform/useMediaQuery.ts'
import transparentClip from './transparent.webm?inline'

/**
 * Whether to play videos. Some browsers draw transparent videos on black, so this checks it once and returns false until
 * the result is known. Also false under reduced motion.
 */
export function useVideos(areWanted: boolean): boolean {
  const isCalm = useMediaQuery('(prefers-reduced-motion: reduce)')
  const [areTransparent, setTransparent] = useState(known)
  useEffect(() => {
    if (!areWanted || areTransparent !== undefined) return
    asked ??= drawsTransparency()
    void asked.then((answer) => {
      known = answer
      setTransparent(answer)
    })
  }, [areWanted, areTransparent])
  return areWanted && !isCalm && areTransparent === true
}

let known: boolean | undefined
let asked: Promise<boolean> | undefined

/** Draws a frame of a fully transparent clip, and reads the alpha of a pixel. */
async function drawsTransparency(): Promise<boolean> {
  const video = document.createElement('video')
  const context = document.createElement('canvas').getContext('2d')
  const isLoaded = new Promise<boolean>((resolve) => {
    video.onloadeddata = () => resolve(true)
    video.onerror = () => resolve(false)
  })
  video.muted = true
  video.playsInline = true
  video.src = transparentClip
  // Phones load no frame before playing.
  video.play().catch(() => {})
  if (!context || !(await isLoaded)) return false
  context.drawImage(video, 0, 0)
  return context.getImageData(0, 0, 1, 1).data[3] === 0
}
