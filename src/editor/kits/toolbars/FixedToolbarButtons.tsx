import { use } from 'react'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { TableToolbarMenu } from '../../kinds/table/TableToolbarMenu.tsx'
import { EditorIcon } from '../../surface/EditorIcon.tsx'
import { FontColorToolbarButton } from '../../tools/toolbar/colors/FontColorToolbarButton.tsx'
import { EditorHostContext } from '../../tools/toolbar/EditorHostContext.ts'
import { EmojiToolbarButton } from '../../tools/toolbar/EmojiToolbarButton.tsx'
import { ToolbarGroup, ToolbarSeparator } from '../../tools/toolbar/Toolbar.tsx'
import { TurnIntoToolbarButton } from '../../tools/toolbar/TurnIntoToolbarButton.tsx'
import { CommentToolbarButton } from './discussionButtons.tsx'
import { MoreToolbarMenu } from './MoreToolbarMenu.tsx'
import { modKeyLabel } from './modKeyLabel.ts'
import {
  AIToolbarButton,
  BulletedListToolbarButton,
  MarkToolbarButton,
  NumberedListToolbarButton,
  TodoListToolbarButton,
} from './sharedButtons.tsx'

interface FixedToolbarButtonsProps {
  /** For narrow screens, where the menu holds what has no room in the bar. */
  isCompact: boolean
  /** For a note in fullscreen, which has room for more. */
  isExpanded?: boolean
}

/** The buttons of the formatting bar. */
export function FixedToolbarButtons({ isCompact, isExpanded = false }: FixedToolbarButtonsProps) {
  const { appActions } = use(EditorHostContext) ?? {}
  const canComment = useCanComment()
  if (isCompact) {
    return (
      <ToolbarGroup>
        <MarkToolbarButton nodeType="bold" />
        <BulletedListToolbarButton />
        <AIToolbarButton />
        <MoreToolbarMenu
          formatting={
            <>
              <EmojiToolbarButton />
              <TurnIntoToolbarButton />
              <NumberedListToolbarButton />
              <TodoListToolbarButton />
              <TableToolbarMenu />
              <MarkToolbarButton nodeType="underline" />
              <ColorButtons />
              {canComment && <CommentToolbarButton />}
            </>
          }
        />
      </ToolbarGroup>
    )
  }
  return (
    <ToolbarGroup>
      <EmojiToolbarButton />
      {isExpanded && (
        <>
          <TurnIntoToolbarButton />
          <ToolbarSeparator />
        </>
      )}
      <CommonButtons />
      {isExpanded && canComment && <CommentToolbarButton />}
      {isExpanded && appActions && (
        <>
          <ToolbarSeparator />
          {appActions}
        </>
      )}
      <MoreToolbarMenu />
    </ToolbarGroup>
  )
}

function CommonButtons() {
  const { t } = useTranslation()
  const hasAi = use(EditorHostContext)?.hasAi
  return (
    <>
      <BulletedListToolbarButton />
      <NumberedListToolbarButton />
      <TodoListToolbarButton />
      <ToolbarSeparator />
      <TableToolbarMenu />
      <MarkToolbarButton nodeType="bold" tooltip={`${t('bold')} ${modKeyLabel}B`} />
      <MarkToolbarButton nodeType="underline" tooltip={`${t('underline')} ${modKeyLabel}U`} />
      <ColorButtons />
      {hasAi && <ToolbarSeparator />}
      <AIToolbarButton
        tooltip={
          <>
            {t('ai-commands')} {modKeyLabel}J
            <br />
            {t('generate-with-ai')} {modKeyLabel}Shift+J
          </>
        }
      />
    </>
  )
}

function ColorButtons() {
  const { t } = useTranslation()
  return (
    <>
      <FontColorToolbarButton nodeType="color" tooltip={t('text-color')}>
        <EditorIcon name="text-color" />
      </FontColorToolbarButton>
      <FontColorToolbarButton nodeType="backgroundColor" tooltip={t('background-color')}>
        <EditorIcon name="editor-fill" />
      </FontColorToolbarButton>
    </>
  )
}

/** Not in the composer of a new note, which has to be stored first. */
const useCanComment = () => use(EditorHostContext)?.variant !== 'quenz'

/** The formatting of a note in a sheet, where the bar has room for one button. */
export const MobileToolbarMenu = () => (
  <MoreToolbarMenu
    formatting={
      <>
        <EmojiToolbarButton />
        <TurnIntoToolbarButton />
        <BulletedListToolbarButton />
        <NumberedListToolbarButton />
        <TodoListToolbarButton />
        <TableToolbarMenu />
        <MarkToolbarButton nodeType="bold" />
        <MarkToolbarButton nodeType="underline" />
        <ColorButtons />
        <AIToolbarButton />
        {useCanComment() && <CommentToolbarButton />}
      </>
    }
  />
)
