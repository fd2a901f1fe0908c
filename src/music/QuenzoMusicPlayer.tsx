import './music.css'
import { observer } from 'mobx-react-lite'
import { type FocusEvent, type PointerEvent, useEffect, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import { MusicManagerStore, type PlaylistTrack } from '../attachments/players/audio/MusicManagerStore.ts'
import { MusicProgress } from '../attachments/players/audio/MusicProgress.tsx'
import { PlayButton } from '../attachments/players/PlayButton.tsx'
import { formatPlayTime } from '../attachments/players/playTime.ts'
import { RootStore } from '../stores/RootStore.ts'
import { formatList } from '../texts/formatList.ts'
import { IconButton } from '../ui/controls/buttons/IconButton.tsx'
import { Icon } from '../ui/icons/Icon.tsx'

/** The small player at the top of the window, for music that plays on while people move about. */
export const QuenzoMusicPlayer = observer(function QuenzoMusicPlayer() {
  const music = RootStore.Get(MusicManagerStore)
  useEffect(() => music.registerPlayer(), [music])
  const track = music.showMiniPlayer ? music.currentTrack : undefined
  /** Stays visible while the player slides out. */
  const [shown, setShown] = useState(track)
  if (track && track !== shown) setShown(track)
  useEffect(() => {
    if (track) return
    const timer = window.setTimeout(() => setShown(undefined), slideTime)
    return () => window.clearTimeout(timer)
  }, [track])
  if (!shown) return null
  return createPortal(
    // `aria-live` keeps it usable beside a note in full screen, and `data-above-layers` keeps the note open.
    <div aria-live="off" data-above-layers>
      <MiniPlayer track={shown} isLeaving={!track} />
    </div>,
    document.body,
  )
})

/** In milliseconds. */
const slideTime = 400
const restsAfter = 5000

/** A button that was clicked keeps the focus, too, and would hold the player open. */
const usedByKeyboard = ':has(:focus-visible)'

interface MiniPlayerProps {
  track: PlaylistTrack
  isLeaving: boolean
}

const MiniPlayer = observer(function MiniPlayer({ track, isLeaving }: MiniPlayerProps) {
  const music = RootStore.Get(MusicManagerStore)
  const player = useRef<HTMLElement>(null)
  const [isCompact, setCompact] = useState(false)

  useEffect(() => {
    const timer = window.setTimeout(() => {
      if (!player.current?.matches(`:hover, ${usedByKeyboard}`)) setCompact(true)
    }, restsAfter)
    return () => window.clearTimeout(timer)
  }, [])

  // Fingers don't hover, so the next press elsewhere ends what a tap has opened.
  useEffect(() => {
    if (isCompact) return
    const close = ({ target }: globalThis.PointerEvent) => {
      if (target instanceof Node && !player.current?.contains(target)) setCompact(true)
    }
    document.addEventListener('pointerdown', close)
    return () => document.removeEventListener('pointerdown', close)
  }, [isCompact])

  const onPointer = ({ pointerType, type, currentTarget }: PointerEvent) => {
    if (pointerType === 'touch') return
    setCompact(type === 'pointerleave' && !currentTarget.matches(usedByKeyboard))
  }
  const onBlur = ({ currentTarget, relatedTarget }: FocusEvent) => {
    if (!currentTarget.contains(relatedTarget) && !currentTarget.matches(':hover')) setCompact(true)
  }

  const { trackName, artists = [], coverUrl } = track.metadata ?? {}
  const title = trackName || track.file.name
  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: by keyboard, the focus inside opens it
    <section
      ref={player}
      aria-label={title}
      className="mini-player"
      data-compact={isCompact || undefined}
      data-leaving={isLeaving || undefined}
      data-cover={coverUrl && true}
      inert={isLeaving}
      onPointerEnter={onPointer}
      onPointerLeave={onPointer}
      onFocus={() => setCompact(false)}
      onBlur={onBlur}
      onClick={() => setCompact(false)}
    >
      {coverUrl && <img className="mini-player-backdrop" src={coverUrl} alt="" />}
      <span className="mini-player-cover">
        {coverUrl ? <img src={coverUrl} alt="" /> : <Icon icon="tabler:music" width={20} />}
      </span>
      <span className="mini-player-text">
        <b dir="auto">{title}</b>
        {artists.length > 0 && <small>{formatList(artists)}</small>}
      </span>
      <span className="mini-player-buttons">
        <IconButton
          tooltip="previous-track"
          icon={<SkipIcon isBack />}
          containerSize={32}
          onClick={() => music.playPrevious()}
        />
        <PlayButton isPlaying={music.isPlaying} onToggle={() => void music.togglePlay()} />
        <IconButton
          tooltip="next-track"
          icon={<SkipIcon />}
          containerSize={32}
          onClick={() => music.playNext()}
        />
        <IconButton
          tooltip="close"
          icon="tabler:x"
          containerSize={32}
          onClick={() => music.closeMiniPlayer()}
        />
      </span>
      <MusicProgress total={formatPlayTime(music.duration)} />
    </section>
  )
})

const SkipIcon = ({ isBack = false }) => (
  <svg
    viewBox="0 0 24 24"
    width={18}
    aria-hidden="true"
    fill="none"
    stroke="currentColor"
    strokeWidth="1.5"
    strokeLinecap="round"
    strokeLinejoin="round"
    style={{ rotate: isBack ? '180deg' : undefined }}
  >
    <path d="M21 4v16M6.029 4.285A2 2 0 0 0 3 6v12a2 2 0 0 0 3.029 1.715l9.997-5.998a2 2 0 0 0 .003-3.432z" />
  </svg>
)
