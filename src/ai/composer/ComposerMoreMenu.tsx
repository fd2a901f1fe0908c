import { observer } from 'mobx-react-lite'
import { Fragment, useRef, useState } from 'react'
import { AiStore } from '../../stores/ai/AiStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuSub,
  DropdownMenuSubContent,
  DropdownMenuSubTrigger,
  DropdownMenuTrigger,
} from '../../ui/controls/menus/DropdownMenu.tsx'
import { MenuItemLabel } from '../../ui/controls/menus/MenuItemLabel.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { NoteReferencePicker } from '../references/NoteReferencePicker.tsx'
import { ToolRows } from '../tools/ToolRows.tsx'
import { useComposer } from './ComposerContext.ts'
import { addReference, referencedIds, useMoreActions } from './composerActions.ts'

/** The composer's further actions on wide screens. */
export const ComposerMoreMenu = observer(function ComposerMoreMenu() {
  const { t } = useTranslation()
  const store = RootStore.Get(AiStore)
  const { text: field } = useComposer()
  const actions = useMoreActions()
  const [isOpen, setOpen] = useState(false)
  /** People write on after a choice. Without one, they are back at the button. */
  const hasChosen = useRef(false)
  /** With the mouse. On the keyboard, letters and the space go on choosing items. */
  const hasSwitched = useRef(false)
  const label = (icon: string, text: string) => (
    <MenuItemLabel icon={<Icon icon={icon} width={18} />} label={t(text)} />
  )
  return (
    <DropdownMenu
      open={isOpen}
      onOpenChange={(open, details) => {
        hasChosen.current = details?.reason === 'item-press'
        hasSwitched.current = false
        setOpen(open)
        if (open) void store.loadAiTools()
      }}
    >
      <DropdownMenuTrigger className="ai-composer-more" aria-label={t('more')}>
        <Icon icon="tabler:plus" width={18} />
      </DropdownMenuTrigger>
      <DropdownMenuContent
        side="top"
        align="start"
        sideOffset={8}
        portalContainer={document.body}
        className="ai-composer-menu"
        finalFocus={() => (hasChosen.current ? field.current : null)}
        onKeyDownCapture={(event) => {
          const isWriting = event.key.length === 1 && !event.ctrlKey && !event.metaKey
          if (!hasSwitched.current || !isWriting) return
          // The letter is for the question, and would choose another item.
          event.stopPropagation()
          setOpen(false)
          field.current?.focus()
        }}
      >
        {actions.map(({ icon, text, isOn, opens, startsGroup, act }) => (
          <Fragment key={text}>
            {startsGroup && <DropdownMenuSeparator />}
            {opens === 'tools' ? (
              <DropdownMenuSub>
                <DropdownMenuSubTrigger>{label(icon, text)}</DropdownMenuSubTrigger>
                <DropdownMenuSubContent className="ai-composer-tools">
                  <ToolRows
                    withoutDrawing={!store.canDraw}
                    row={({ tool, isSelected, children }) => (
                      <DropdownMenuItem onClick={() => store.selectAiTool(tool)}>
                        {children}
                        {isSelected && <span className="ai-dot" />}
                      </DropdownMenuItem>
                    )}
                  />
                </DropdownMenuSubContent>
              </DropdownMenuSub>
            ) : opens === 'references' ? (
              <NoteReferencePicker
                placement="top-start"
                portalContainer={document.body}
                blackList={referencedIds()}
                onSelect={(note) => {
                  addReference(note)
                  setOpen(false)
                  field.current?.focus()
                }}
                iconButton={
                  <DropdownMenuItem
                    onClick={() => {
                      hasSwitched.current = false
                    }}
                    closeOnClick={false}
                    nativeButton
                    render={<button type="button" />}
                    className="w-full"
                  >
                    {label(icon, text)}
                  </DropdownMenuItem>
                }
              />
            ) : (
              <DropdownMenuItem
                closeOnClick={isOn === undefined}
                onClick={({ detail }) => {
                  hasSwitched.current = isOn !== undefined && detail > 0
                  act?.()
                }}
              >
                {label(icon, text)}
                {isOn && <span className="ai-dot" />}
              </DropdownMenuItem>
            )}
          </Fragment>
        ))}
      </DropdownMenuContent>
    </DropdownMenu>
  )
})
