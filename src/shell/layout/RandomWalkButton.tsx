import { useEffectEvent, useLayoutEffect, useState } from 'react'
import { formatShortcut, loadShortcuts, matchShortcut } from '../../stores/frame/shortcuts.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { event } from '../../transport/event.ts'
import { useFetchNoteList } from '../../transport/notes/useNoteLists.ts'
import { overlayBackManager } from '../../ui/controls/back/OverlayBackManager.ts'
import { ControlTooltip } from '../../ui/controls/floating/ControlTooltip.tsx'
import { onDemand } from '../../ui/onDemand.tsx'

const loadRandomWalkModule = () => import('../../feed/randomWalk/RandomWalkExperience.tsx')
const RandomWalkExperience = onDemand(async () => (await loadRandomWalkModule()).RandomWalkExperience)

const fields = 'input, textarea, [contenteditable="true"]'

/** Opens the walk through old notes, as do its shortcut and its event. */
export function RandomWalkButton() {
  const { t } = useTranslation()
  const [isOpen, setOpen] = useState(false)
  const [origin, setOrigin] = useState(() => ({ x: window.innerWidth - 48, y: 34 }))
  const fetchNotes = useFetchNoteList({ limit: 100, sortBy: 'createdAt' })
  const shortcut = formatShortcut(loadShortcuts().randomWalk)

  const openByKey = useEffectEvent((press: KeyboardEvent) => {
    const isTyping = press.target instanceof Element && press.target.closest(fields)
    if (isTyping || !matchShortcut(press, loadShortcuts().randomWalk)) return
    press.preventDefault()
    // Otherwise it would open behind a dialog.
    if (overlayBackManager.isForPage) setOpen(true)
  })
  // A layout effect, so that the shortcut works as soon as the button is there.
  useLayoutEffect(() => {
    const open = () => setOpen(true)
    const onKeyDown = (press: KeyboardEvent) => openByKey(press)
    event.on('open-random-walk', open)
    window.addEventListener('keydown', onKeyDown)
    return () => {
      event.off('open-random-walk', open)
      window.removeEventListener('keydown', onKeyDown)
    }
  }, [])

  const preload = () => {
    // A failure shows when the walk opens.
    RandomWalkExperience.preload().catch(() => {})
    fetchNotes().catch(() => {})
  }
  return (
    <>
      <button
        type="button"
        className="icon-button size-9 max-md:size-10"
        aria-label={t('open-random-walk')}
        data-onboarding-target="random-walk"
        onPointerEnter={preload}
        onFocus={preload}
        onTouchStart={preload}
        onClick={({ currentTarget }) => {
          const { x, y, width, height } = currentTarget.getBoundingClientRect()
          setOrigin({ x: x + width / 2, y: y + height / 2 })
          setOpen(true)
        }}
      >
        <DeckIcon />
        <ControlTooltip delay={350} side="bottom">{`${t('random-walk')} · ${shortcut}`}</ControlTooltip>
      </button>
      {isOpen && (
        <RandomWalkExperience isOpen onOpenChange={setOpen} origin={origin} onClose={() => setOpen(false)} />
      )}
    </>
  )
}

/** Two cards, the upper one with a star. */
const DeckIcon = () => (
  <svg
    aria-hidden="true"
    width="20"
    height="20"
    viewBox="0 0 24 24"
    fill="none"
    stroke="currentColor"
    strokeWidth="1.5"
    strokeLinecap="round"
    strokeLinejoin="round"
  >
    <path d="M8.2 4.6 4.6 5.7a2 2 0 0 0-1.3 2.5l3 9.6" />
    <rect x="8.5" y="3.5" width="12" height="17" rx="2.25" />
    <path d="M14.5 8.75q.35 2.9 3.25 3.25-2.9.35-3.25 3.25-.35-2.9-3.25-3.25 2.9-.35 3.25-3.25Z" />
  </svg>
)
