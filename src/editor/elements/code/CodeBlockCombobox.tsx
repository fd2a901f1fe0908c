/*
 * Shows a code block's language as a button that opens a searchable list, or as a plain label, if
 * asked for, where the editor is read-only. Choosing an entry writes `lang` to the block and
 * closes the popover. The label and the check mark are both derived from the element, so no copy
 * of the language is kept here.
 */
import { type PlateEditor, useReadOnly } from 'platejs/react'
import { useState } from 'react'
import { codeBlockLanguageLabel, codeBlockLanguages } from '../../../markdown/code/codeBlockLanguages.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { Command } from '../../../ui/controls/command/Command.tsx'
import { CommandInput } from '../../../ui/controls/command/CommandInput.tsx'
import { CommandItem } from '../../../ui/controls/command/CommandItem.tsx'
import { CommandEmpty, CommandList } from '../../../ui/controls/command/CommandList.tsx'
import { Popover, PopoverContent, PopoverTrigger } from '../../../ui/controls/Popover.tsx'
import { IconlyFlatIcon } from '../../../ui/icons/IconlyFlatIcon.tsx'
import type { CodeBlock } from '../../document.ts'

interface CodeBlockComboboxProps {
  editor: PlateEditor
  element: CodeBlock
  /** Names the language where the block can only be read. */
  showLanguageLabel?: boolean
}

/** Shows the language of a code block, and lets its writer choose another one. */
export function CodeBlockCombobox({ editor, element, showLanguageLabel }: CodeBlockComboboxProps) {
  const { t } = useTranslation()
  const [isOpen, setIsOpen] = useState(false)
  const label = codeBlockLanguageLabel(element.lang)
  // This return has to stay below the other hooks: React needs the same hooks in the same order
  // when the editor switches between reading and writing.
  if (useReadOnly()) return showLanguageLabel ? <span className="code-language">{label}</span> : null

  const choose = (lang: string) => {
    // The element itself serves as the location, so the change reaches this block wherever it has
    // moved to.
    editor.tf.setNodes({ lang }, { at: element })
    setIsOpen(false)
  }
  // A block with a missing or empty `lang` passes "plaintext" to the list, so that the entry with
  // that value, if any, gets the check mark.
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
      <PopoverContent align="end" className="code-language-picker" aria-label={t('code-language')}>
        <LanguageList value={element.lang || 'plaintext'} onChoose={choose} />
      </PopoverContent>
    </Popover>
  )
}

/** Lives as long as the popover is open, and so does the search. */
function LanguageList({ value, onChoose }: { value: string; onChoose: (value: string) => void }) {
  const { t } = useTranslation()
  const [search, setSearch] = useState('')
  // This is the only filter, since `Command` has its own switched off. It ignores case and matches
  // anywhere in the label, so "SCRIPT" finds "JavaScript". An empty search matches every language.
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
