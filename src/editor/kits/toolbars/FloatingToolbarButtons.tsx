import { useTranslation } from '../../../texts/useTranslation.ts'
import { markCommands, type ToolbarMark } from '../../tools/toolbar/editorCommands.ts'
import { ToolbarGroup } from '../../tools/toolbar/Toolbar.tsx'
import { TurnIntoToolbarButton } from '../../tools/toolbar/TurnIntoToolbarButton.tsx'
import { CommentToolbarButton, SuggestionToolbarButton } from './discussionButtons.tsx'
import { MoreToolbarMenu } from './MoreToolbarMenu.tsx'
import {
  AIToolbarButton,
  InlineEquationToolbarButton,
  LinkToolbarButton,
  MarkToolbarButton,
} from './sharedButtons.tsx'

const marks: ToolbarMark[] = ['bold', 'italic', 'underline', 'strikethrough', 'code']

/** What can be done with selected text. */
export function FloatingToolbarButtons({ isReadOnly }: { isReadOnly: boolean }) {
  const { t } = useTranslation()
  if (isReadOnly) return <SuggestionToolbarButton />
  return (
    <>
      <ToolbarGroup>
        <AIToolbarButton>{t('ask-ai')}</AIToolbarButton>
      </ToolbarGroup>
      <ToolbarGroup>
        <TurnIntoToolbarButton buttonClassName="min-w-18" />
        {marks.map((mark) => {
          const { label, keys } = markCommands[mark]
          return <MarkToolbarButton key={mark} nodeType={mark} tooltip={`${t(label)} (⌘+${keys})`} />
        })}
        <InlineEquationToolbarButton />
        <LinkToolbarButton />
        <CommentToolbarButton />
      </ToolbarGroup>
      <ToolbarGroup>
        <SuggestionToolbarButton />
        <MoreToolbarMenu />
      </ToolbarGroup>
    </>
  )
}
