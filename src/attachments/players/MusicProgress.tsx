import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { RootStore } from '../../stores/RootStore.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { formatPlayTime } from './formatPlayTime.ts'
import { MusicManagerStore } from './MusicManagerStore.ts'

/** Milliseconds. */
const tick = 100

interface MusicProgressProps {
  /** How long the song lasts; empty while nobody knows. */
  total: string
}

/** How far the song has come that plays now. The bar moves without a new rendering of its card. */
export function MusicProgress({ total }: MusicProgressProps) {
  const { t } = useTranslation()
  const bar = useRef<HTMLInputElement>(null)
  const [time, setTime] = useState('0:00')
  const music = RootStore.Get(MusicManagerStore)

  const show = useEffectEvent(() => {
    const { currentTime, duration } = music.audioElement
    setTime(formatPlayTime(currentTime))
    if (!bar.current || !Number.isFinite(duration)) return
    bar.current.max = String(duration)
    bar.current.value = String(currentTime)
    bar.current.style.setProperty('--progress', `${(currentTime / duration) * 100}%`)
  })
  useEffect(() => {
    show()
    const timer = window.setInterval(show, tick)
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
        // No room to move in until the duration is known: left out, it would be 100 seconds.
        max={0}
        step={0.01}
        defaultValue={0}
        onClick={(event) => event.stopPropagation()}
        onChange={({ target }) => music.seek(target.valueAsNumber)}
      />
    </>
  )
}
