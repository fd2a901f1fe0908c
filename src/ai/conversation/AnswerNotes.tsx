import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import { QuenzoCard } from '../../notes/card/QuenzoCard.tsx'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Popover, PopoverContent, PopoverTrigger } from '../../ui/controls/floating/Popover.tsx'
import { ScrollArea } from '../../ui/controls/scrollArea/ScrollArea.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'

/** The notes that an answer refers to. */
export function AnswerNotes({ notes }: { notes: readonly LegacyNote[] }) {
  const { t } = useTranslation()
  return (
    <Popover>
      <PopoverTrigger className="answer-fold">
        <Icon icon="tabler:file-text" width={16} />
        {t('reference-notes', { count: notes.length })} ({notes.length})
      </PopoverTrigger>
      <PopoverContent align="start">
        <ScrollArea className="answer-notes">
          {notes.map((note) => (
            <QuenzoCard key={note.id} quenzoItem={note} />
          ))}
        </ScrollArea>
      </PopoverContent>
    </Popover>
  )
}
