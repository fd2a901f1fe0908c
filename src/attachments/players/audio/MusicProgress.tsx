import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { RootStore } from '../../../stores/RootStore.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { formatPlayTime } from '../playTime.ts'
import { MusicManagerStore } from './MusicManagerStore.ts'

/** In milliseconds. */
const updateInterval = 100

interface MusicProgressProps {
  /** The duration. Empty if unknown. */
  total: string
}

/** The progress of the current song. It updates the slider's DOM node directly, without re-rendering. */
export function MusicProgress({ total }: MusicProgressProps) {
  const { t } = useTranslation()
  const bar = useRef<HTMLInputElement>(null)
  const [time, setTime] = useState('0:00')
  const music = RootStore.Get(MusicManagerStore)

  const update = useEffectEvent(() => {
    const { audioElement, duration } = music
    const { currentTime } = audioElement
    setTime(formatPlayTime(currentTime))
    if (!bar.current) return
    bar.current.max = String(duration)
    bar.current.value = String(currentTime)
    bar.current.style.setProperty('--progress', `${duration && (currentTime / duration) * 100}%`)
  })
  useEffect(() => {
    update()
    const timer = window.setInterval(update, updateInterval)
    return () => window.clearInterval(timer)
  }, [])

  return (
    <>
      <span className="play-time">
        {time} / {total || '0:00'}
      </span>
      <input
        ref={bar}
        type="range"
        className="media-range"
        aria-label={t('playback-progress')}
        aria-valuetext={time}
        min={0}
        // Until the duration is known. The default would be 100.
        max={0}
        step={0.01}
        defaultValue={0}
        onClick={(event) => event.stopPropagation()}
        onChange={({ target }) => music.seek(target.valueAsNumber)}
      />
    </>
  )
}
