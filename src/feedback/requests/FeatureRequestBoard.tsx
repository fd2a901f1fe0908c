import '../feedback.css'
import { useEffect } from 'react'
import { useTranslation } from '../../texts/useTranslation.ts'
import { onSearchHit } from '../../transport/event.ts'
import { ControlTooltip } from '../../ui/controls/floating/ControlTooltip.tsx'
import { BackAwareModal } from '../../ui/controls/panels/Modal.tsx'
import { onDemand } from '../../ui/onDemand.tsx'
import { IdeaIcon } from '../FeedbackIcons.tsx'
import { useKept } from '../useKept.ts'
import { type BoardState, firstBoardState } from './boardState.ts'

const Board = onDemand(async () => (await import('./Board.tsx')).Board)

const kept = {
  isOpen: { last: false },
  state: { last: firstBoardState },
}

/** Sidebar button and the board that it opens. */
export function FeatureRequestBoard() {
  const { t } = useTranslation()
  const [isOpen, setOpen] = useKept(kept.isOpen)
  const [state, setState] = useKept(kept.state)
  const change = (changes: Partial<BoardState>) => setState((current) => ({ ...current, ...changes }))

  useEffect(() => onSearchHit(() => setOpen(false)), [setOpen])

  function open() {
    change({ view: 'list' })
    setOpen(true)
  }
  return (
    <>
      <button
        type="button"
        className="feedback-button"
        aria-label={t('feature-request-heading')}
        onClick={open}
      >
        <IdeaIcon />
        <ControlTooltip side="top" delay={450}>
          {t('feature-request-heading')}
        </ControlTooltip>
      </button>
      <BackAwareModal
        isOpen={isOpen}
        onOpenChange={setOpen}
        placement="center"
        backdrop="blur"
        className="request-board"
      >
        <Board state={state} onChange={change} />
      </BackAwareModal>
    </>
  )
}
