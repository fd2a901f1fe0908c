import './ambient.css'
import { useCallback, useDeferredValue, useState } from 'react'
import type { Note } from '../../contracts/notes/note.ts'
import { useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Icon } from '../../ui/icons/Icon.tsx'
import { AmbientNoteCard } from './AmbientNoteCard.tsx'
import { type Deck, turn, turnTo } from './deck.ts'
import { RandomWalkShareCard } from './share/RandomWalkShareCard.tsx'
import { useAmbientNotes } from './useAmbientNotes.ts'
import { useLeaving } from './useLeaving.ts'
import { useWalkActions } from './useWalkActions.tsx'
import { WalkActionButton } from './WalkActionButton.tsx'
import { WalkDeck } from './WalkDeck.tsx'
import { WalkReader } from './WalkReader.tsx'
import { plainExcerpt, walkHeading } from './walkText.ts'

interface WalkStageProps {
  deck: Deck
  current: Note
  /** Must be stable. */
  setDeck: (change: (deck: Deck) => Deck) => void
}

/** The deck with the cards that float around it, and what can be done with the card on top. */
export function WalkStage({ deck, current, setDeck }: WalkStageProps) {
  const isWide = useMediaQuery(wideScreen)
  const [read, setRead] = useOpened()
  const [shared, setShared] = useOpened()
  const actions = useWalkActions(deck, setDeck)
  const select = useCallback((note: Note) => setDeck((now) => turnTo(now, note)), [setDeck])
  // In a task of their own, or a turned card would wait for them.
  const { cards, isRelated } = useAmbientNotes(useDeferredValue(current), useDeferredValue(deck.notes))
  const { leaving, remove } = useLeaving(cards)
  const ambient = { isRelated, direction: deck.direction, onSelect: select }

  return (
    <>
      <div className="walk-stage" data-reading={read !== undefined || undefined}>
        {isWide && <Threads key={current.id} areRelated={isRelated} />}
        <WalkDeck
          deck={deck}
          current={current}
          canTrash={!actions.isPending}
          onTurn={(by) => setDeck((now) => turn(now, by))}
          onTrash={actions.trash}
          onRead={setRead}
          onEdit={actions.edit}
        />
        <div key={isWide ? undefined : current.id} className="walk-ambients">
          {isWide &&
            leaving.map(({ id, note, slot }) => (
              <AmbientNoteCard key={id} note={note} slot={slot} isLeaving onGone={remove} {...ambient} />
            ))}
          {cards.map(({ id, note, slot }) => (
            <AmbientNoteCard key={id} note={note} slot={isWide ? slot : undefined} {...ambient} />
          ))}
        </div>
      </div>
      <div className="walk-foot">
        <WalkActionBar note={current} actions={actions} onShare={() => setShared(current)} />
        <Hints />
      </div>
      {read && <WalkReader key={read.key} note={read.note} onClose={() => setRead(undefined)} />}
      {shared && (
        <RandomWalkShareCard
          key={shared.key}
          note={shared.note}
          heading={walkHeading(shared.note)}
          excerpt={plainExcerpt(shared.note)}
          onClose={() => setShared(undefined)}
        />
      )}
    </>
  )
}

/** A note that is shown on its own. Each opening has its own key: the last one may still be closing. */
function useOpened() {
  const [opened, setOpened] = useState<{ note: Note; key: number }>()
  const open = (note: Note | undefined) => setOpened((last) => note && { note, key: (last?.key ?? 0) + 1 })
  return [opened, open] as const
}

interface WalkActionBarProps {
  note: Note
  actions: ReturnType<typeof useWalkActions>
  onShare: () => void
}

function WalkActionBar({ note, actions, onShare }: WalkActionBarProps) {
  const { t } = useTranslation()
  const { isPending: isDisabled } = actions
  return (
    <div
      className="walk-actions"
      role="toolbar"
      aria-label={t('note-actions')}
      data-about={`${note.id} ${note.type}`}
    >
      <WalkActionButton label="save-as-image" icon="tabler:share-2" onClick={onShare} />
      <WalkActionButton
        label="archive"
        icon="eva:archive-outline"
        isDisabled={isDisabled}
        onClick={() => actions.archive(note)}
      />
      <WalkActionButton
        label="delete"
        icon="tabler:trash"
        isDisabled={isDisabled}
        isDangerous
        onClick={() => actions.trash(note)}
      />
      <WalkActionButton
        label={note.type === 'NOTE' ? 'convert-to-quenzo' : 'convert-to-note'}
        icon="ri:exchange-2-line"
        isDisabled={isDisabled}
        onClick={() => actions.convert(note)}
      />
      <WalkActionButton label="edit" icon="hugeicons:edit-02" onClick={() => actions.edit(note)} />
    </div>
  )
}

/** Only shown where there is a mouse. */
function Hints() {
  const { t } = useTranslation()
  return (
    <p className="walk-hints">
      <Icon icon="tabler:arrow-left" width={14} />
      {t('drag-or-arrow-keys')}
      <Icon icon="tabler:arrow-right" width={14} />
      <MouseIcon />
      {t('scroll-outside-card')}
    </p>
  )
}

const MouseIcon = () => (
  <svg aria-hidden="true" width="14" height="14" viewBox="0 0 24 24" fill="none" stroke="currentColor">
    <rect x="6" y="3" width="12" height="18" rx="6" strokeWidth="1.75" />
    <path d="M12 7v3" strokeWidth="1.75" strokeLinecap="round" />
  </svg>
)

/** From the card on top towards each floating one, in a box of 100 × 100 stretched over the stage. */
const ends = [
  { x: 10, y: 23 },
  { x: 90, y: 21 },
  { x: 7, y: 68 },
  { x: 93, y: 70 },
  { x: 28, y: 89 },
  { x: 73, y: 88 },
]
const middle = { x: 50, y: 48 }
const threads = ends.map(({ x, y }, index) => {
  const bend = index % 2 === 0 ? -3 : 3
  return `M${middle.x} ${middle.y}Q${(middle.x + x) / 2 + bend} ${(middle.y + y) / 2} ${x} ${y}`
})

/** Each is an image of its own, so that they appear one after the other, from the middle outwards. */
const Threads = ({ areRelated }: { areRelated: boolean }) => (
  <div className="walk-threads" data-related={areRelated || undefined} aria-hidden="true">
    {threads.map((path, index) => (
      <svg
        key={path}
        aria-hidden="true"
        viewBox="0 0 100 100"
        preserveAspectRatio="none"
        style={{ animationDelay: `${0.12 + 0.04 * index}s` }}
      >
        <path d={path} vectorEffect="non-scaling-stroke" />
      </svg>
    ))}
  </div>
)
