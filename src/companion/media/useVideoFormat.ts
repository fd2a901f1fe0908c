import { useEffect, useState } from 'react'
import { useMediaQuery } from '../../platform/useMediaQuery.ts'
import { companionMediaHost, type VideoFormat } from '../catalogue/mediaUrls.ts'
import transparentClip from './transparent.webm?inline'

/** Safari draws transparent WebM on black. Only a host of their own has the films as MP4, too. */
const playsMp4 =
  companionMediaHost !== '' &&
  /safari/i.test(navigator.userAgent) &&
  !/chrome|chromium|android/i.test(navigator.userAgent)

/**
 * The format in which to play videos, or undefined for none. Some browsers draw transparent videos on black, so this checks it
 * once and returns undefined until the result is known. Also undefined under reduced motion.
 */
export function useVideoFormat(areWanted: boolean): VideoFormat | undefined {
  const isCalm = useMediaQuery('(prefers-reduced-motion: reduce)')
  const [areTransparent, setTransparent] = useState(known)
  useEffect(() => {
    if (!areWanted || playsMp4 || areTransparent !== undefined) return
    asked ??= drawsTransparency()
    void asked.then((answer) => {
      known = answer
      setTransparent(answer)
    })
  }, [areWanted, areTransparent])
  if (!areWanted || isCalm) return undefined
  if (playsMp4) return 'mp4'
  return areTransparent ? 'webm' : undefined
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
