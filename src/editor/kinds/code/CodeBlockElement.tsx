import './codeBlock.css'
import { NodeApi, PathApi, type TText } from 'platejs'
import { type PlateEditor, useReadOnly } from 'platejs/react'
import { type ReactNode, useEffect, useRef, useState } from 'react'
import { codeBlockLanguageLabel, codeBlockLanguages } from '../../../markdown/code/codeBlockLanguages.ts'
import { copyText } from '../../../platform/copyText.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { Button, type ButtonProps } from '../../../ui/controls/buttons/Button.tsx'
import { Command, CommandInput } from '../../../ui/controls/command/Command.tsx'
import { CommandEmpty, CommandItem, CommandList } from '../../../ui/controls/command/CommandList.tsx'
import { Popover, PopoverContent, PopoverTrigger } from '../../../ui/controls/floating/Popover.tsx'
import { IconlyFlatIcon } from '../../../ui/icons/IconlyFlatIcon.tsx'
import type { CodeBlock } from '../../document/document.ts'
import type { ElementProps } from '../../surface/ElementProps.ts'
import { focusNow } from '../../surface/renderNow.tsx'

export const CodeBlockElement = ({ editor, attributes, element, children }: ElementProps<CodeBlock>) => (
  <div {...attributes} className="code-block">
    <div contentEditable={false} className="code-block-actions">
      <CodeBlockCombobox editor={editor} element={element} showLanguageLabel />
      <CodeBlockCopyButton
        size="icon"
        value={() => element.children.map((line) => NodeApi.string(line)).join('\n')}
      />
    </div>
    <pre>
      <code>{children}</code>
    </pre>
  </div>
)

/** Colours a token of the code. */
export const CodeSyntaxLeaf = ({ leaf, children }: { leaf: TText; children: ReactNode }) => (
  <span className={String(leaf.className)}>{children}</span>
)

interface CodeBlockComboboxProps {
  editor: PlateEditor
  element: CodeBlock
  /** Shows the language as a label when the editor is read-only. */
  showLanguageLabel?: boolean
}

/** Shows and changes the language of a code block. */
export function CodeBlockCombobox({ editor, element, showLanguageLabel }: CodeBlockComboboxProps) {
  const { t } = useTranslation()
  const [isOpen, setIsOpen] = useState(false)
  const label = codeBlockLanguageLabel(element.lang)
  if (useReadOnly()) return showLanguageLabel ? <span className="code-language">{label}</span> : null

  const choose = (lang: string) => {
    setIsOpen(false)
    const at = editor.api.findPath(element)
    if (!at) return
    editor.tf.setNodes({ lang }, { at })
    const isInCode = editor.selection && PathApi.isAncestor(at, editor.selection.focus.path)
    if (!isInCode) editor.tf.select(at, { edge: 'end' })
    focusNow(editor)
  }
  return (
    <Popover open={isOpen} onOpenChange={setIsOpen}>
      <PopoverTrigger
        role="combobox"
        aria-expanded={isOpen}
        aria-label={t('code-language')}
        className="code-language"
      >
        {label ?? 'Plain Text'}
      </PopoverTrigger>
      <PopoverContent
        align="end"
        className="code-language-picker"
        aria-label={t('code-language')}
        // A choice has focused the text already. Escape leads back to the trigger.
        finalFocus={() => !editor.api.isFocused()}
      >
        <LanguageList value={element.lang || 'plaintext'} onChoose={choose} />
      </PopoverContent>
    </Popover>
  )
}

/** Mounted while the popover is open, so that each search starts empty. */
function LanguageList({ value, onChoose }: { value: string; onChoose: (value: string) => void }) {
  const { t } = useTranslation()
  const [search, setSearch] = useState('')
  const found = codeBlockLanguages.filter(({ label }) => label.toLowerCase().includes(search.toLowerCase()))
  return (
    <Command shouldFilter={false}>
      <CommandInput
        value={search}
        onValueChange={setSearch}
        placeholder={t('search-language')}
        aria-label={t('search-language')}
      />
      <CommandList>
        <CommandEmpty>{t('no-language-found')}</CommandEmpty>
        {found.map((language) => (
          <CommandItem key={language.label} value={language.label} onSelect={() => onChoose(language.value)}>
            {language.label}
            {language.value === value && (
              <span className="menu-item-end">
                <IconlyFlatIcon name="check" width={16} />
              </span>
            )}
          </CommandItem>
        ))}
      </CommandList>
    </Command>
  )
}

const confirmationDuration = 2000

interface CodeBlockCopyButtonProps extends Omit<ButtonProps, 'value'> {
  /** The text to copy. A function is called on click. */
  value: string | (() => string)
}

export function CodeBlockCopyButton({ value, ...rest }: CodeBlockCopyButtonProps) {
  const { t } = useTranslation()
  const [isCopied, setIsCopied] = useState(false)
  const timer = useRef<number>(undefined)
  useEffect(() => () => window.clearTimeout(timer.current), [])

  const copy = () => {
    if (!copyText(typeof value === 'function' ? value() : value))
      return console.error('Failed to copy code block')
    setIsCopied(true)
    window.clearTimeout(timer.current)
    timer.current = window.setTimeout(() => setIsCopied(false), confirmationDuration)
  }

  return (
    <Button variant="ghost" size="icon" aria-label={t('copy')} {...rest} onClick={copy}>
      <IconlyFlatIcon name={isCopied ? 'check' : 'copy'} width={16} />
    </Button>
  )
}
