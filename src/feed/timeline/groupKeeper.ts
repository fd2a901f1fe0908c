import type { LegacyNote } from '../../contracts/legacyNote.ts'
import { beginsWith } from '../list/beginsWith.ts'
import { type GroupingOptions, groupNotes, type NoteGroup } from './groupNotes.ts'

type LabelOf = (key: string) => string

/** A group with its name, which is put into words only when somebody asks: of thousands, a few are in sight. */
class NamedGroup implements NoteGroup {
  readonly key: string
  readonly notes: LegacyNote[]
  readonly #labelOf: LabelOf
  #named: { label: string; until: number } | undefined

  constructor({ key, notes }: NoteGroup, labelOf: LabelOf) {
    this.key = key
    this.notes = notes
    this.#labelOf = labelOf
  }

  get label() {
    // At midnight today becomes yesterday.
    if (!this.#named || Date.now() >= this.#named.until) {
      this.#named = { label: this.#labelOf(this.key), until: new Date().setHours(24, 0, 0, 0) }
    }
    return this.#named.label
  }
}

/** Groups the notes of one list as it changes. A further page leaves the groups above its notes as they are. */
export function groupKeeper(options: GroupingOptions, labelOf: LabelOf) {
  let known: readonly LegacyNote[] = []
  let groups: readonly NamedGroup[] = []
  return (notes: readonly LegacyNote[]) => {
    if (!beginsWith(notes, known)) [known, groups] = [[], []]
    const added = notes.slice(known.length)
    const newest = known.length > 0 ? (groupNotes(added, options)[0]?.key ?? '') : ''
    const kept = groups.filter(({ key }) => key > newest)
    const open = [...groups.slice(kept.length).flatMap((group) => group.notes), ...added]
    known = notes
    groups = [...kept, ...groupNotes(open, options).map((group) => new NamedGroup(group, labelOf))]
    return groups
  }
}
