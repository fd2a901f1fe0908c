import { NoteType } from '../../contracts/legacyNote.ts'
import type { UserConfig } from '../../contracts/userConfig.ts'
import { CopyButton } from '../../markdown/view/CopyButton.tsx'
import { useTranslation } from '../../texts/useTranslation.ts'
import { LeftCickMenu } from '../menu/LeftCickMenu.tsx'
import { selectNote } from '../menu/noteMenu.ts'
import { CardMark } from './CardMark.tsx'
import type { CardNote } from './cardNote.ts'
import { copiedText } from './copiedText.ts'
import { NoteTime } from './NoteTime.tsx'
import { TodoToggle } from './TodoToggle.tsx'

interface NoteCardHeaderProps {
  quenzoItem: CardNote
  config: UserConfig | null
  isShareMode: boolean
  isExpanded: boolean
}

/** What stands above a note's text: when it was written, what it is marked as, and what people can do with it. */
export function NoteCardHeader({ quenzoItem, config, isShareMode, isExpanded }: NoteCardHeaderProps) {
  const { t } = useTranslation()
  const { isShare, isTop, type } = quenzoItem
  const size = isExpanded ? 20 : 16
  return (
    <header className="note-card-header" data-expanded={isExpanded || undefined}>
      {isShare && !isShareMode && <CardMark icon="eye" size={size} label={t('shared')} />}
      {type === NoteType.TODO && !isShareMode && <TodoToggle note={quenzoItem} size={size} />}
      <NoteTime note={quenzoItem} config={config} isShareMode={isShareMode} />
      <span className="note-card-tools">
        <CopyButton content={copiedText(quenzoItem)} size={18} />
        {isTop && <CardMark icon="pin" size={size} label={t('top')} className="note-card-pin" />}
        {!isShareMode && <LeftCickMenu onTrigger={() => selectNote(quenzoItem)} />}
      </span>
    </header>
  )
}
