import { useQuery } from '@tanstack/react-query'
import { startTransition, useCallback, useState } from 'react'
import type { Note } from '../../contracts/notes/note.ts'
import { useApi } from '../../transport/api.tsx'
import { useNoteList } from '../../transport/notes/useNoteLists.ts'
import { cardAt, type Deck, newDeck, withLatest, withMore } from './deck.ts'
import { pickAutoRange, shuffleNotes, type WalkRangeId, walkRangeWindow } from './walkRanges.ts'

/** A range as it was when people chose it: its end does not move on while they walk. */
interface Choice {
  id: WalkRangeId
  window: ReturnType<typeof walkRangeWindow>
}

interface Walk {
  choice: Choice
  /** The range that "auto" has found notes in, else the chosen one. */
  range: WalkRangeId
  deck: Deck
  /** The answer that the deck shows. */
  answer: readonly Note[]
  /** Dealt from cached notes while the service was still asked. */
  isEarly: boolean
  /** Whether notes of all years have joined the newest one, where "auto" found no other. */
  hasOlder?: boolean
}

function deal(choice: Choice, answer: readonly Note[], isEarly: boolean): Walk {
  const { range, notes } =
    choice.id === 'auto'
      ? pickAutoRange(answer)
      : { range: choice.id, notes: answer.filter(({ trashed }) => !trashed) }
  return { choice, range, deck: newDeck(shuffleNotes(notes)), answer, isEarly }
}

/** The cards stay where they lie, whatever a later answer says. What the cache lacked joins them. */
function withAnswer(walk: Walk, answer: readonly Note[], isFetching: boolean): Walk {
  const deck = withLatest(walk.deck, answer)
  if (!walk.isEarly || isFetching) return { ...walk, answer, deck }
  const fresh = deal(walk.choice, answer, false)
  if (deck.notes.length === 0) return fresh
  return {
    ...walk,
    answer,
    deck: fresh.range === walk.range ? withMore(deck, fresh.deck.notes) : deck,
    isEarly: false,
  }
}

/**
 * The deck of the chosen range. While the walk opens it waits for an answer that is on its way: cached notes may be from
 * yesterday, and today's would not be dealt.
 */
export function useWalk(isOpening: boolean) {
  const [choice, setChoice] = useState<Choice>({ id: 'auto', window: undefined })
  const [walk, setWalk] = useState<Walk>()
  const recent = useNoteList({ limit: 100, sortBy: 'createdAt' })
  const isOldOnly = walk?.choice.id === 'auto' && walk.range === 'all' && walk.answer.length > 0
  const sample = useSample(choice.id !== 'auto' || isOldOnly, choice.window)
  const list = choice.id === 'auto' ? recent : sample
  const { data: answer } = list
  const hasFailed = list.isLoadingError

  if (answer && walk?.choice !== choice) {
    if (!isOpening || !list.isFetching) setWalk(deal(choice, answer, list.isFetching))
  } else if (answer && walk && walk.answer !== answer) setWalk(withAnswer(walk, answer, list.isFetching))
  else if (hasFailed && walk && walk.choice !== choice) setChoice(walk.choice)
  else if (isOldOnly && sample.data && !walk.hasOlder)
    setWalk({ ...walk, deck: withMore(walk.deck, sample.data), hasOlder: true })

  const joined = useJoinedCard(walk)
  if (walk && joined) {
    const deck = withLatest(walk.deck, [joined])
    if (deck !== walk.deck) setWalk({ ...walk, deck })
  }

  // A transition renders the next card in short tasks, so that what moves meanwhile does not stutter.
  const setDeck = useCallback((change: (deck: Deck) => Deck) => {
    startTransition(() => setWalk((current) => current && { ...current, deck: change(current.deck) }))
  }, [])
  return {
    /** Undefined until the notes of the chosen range are there. */
    deck: walk?.choice === choice ? walk.deck : undefined,
    range: choice.id,
    /** What the deck holds; differs from the chosen range for "auto". */
    foundRange: walk?.choice === choice ? walk.range : choice.id,
    hasFailed,
    isLoading: list.isFetching,
    retry: () => void list.refetch(),
    choose: (id: WalkRangeId) => setChoice({ id, window: walkRangeWindow(id) }),
    setDeck,
  }
}

/** Notes of the whole range: the newest hundred may be those of a few days. */
const useSample = (enabled: boolean, window: Choice['window']) =>
  useQuery(
    useApi().review.random.queryOptions(
      { limit: 100, ...window },
      { enabled, staleTime: Number.POSITIVE_INFINITY, gcTime: 0 },
    ),
  )

/** The latest state of the card on top if it came from outside the range: no list would show what is changed in it. */
function useJoinedCard(walk: Walk | undefined): Note | undefined {
  const id = walk && cardAt(walk.deck)?.id
  const isListed = walk?.choice.id === 'auto' && walk.answer.some((note) => note.id === id)
  const { data } = useQuery(
    useApi().note.get.queryOptions({ id: id ?? '' }, { enabled: id !== undefined && !isListed }),
  )
  return isListed ? undefined : data
}
