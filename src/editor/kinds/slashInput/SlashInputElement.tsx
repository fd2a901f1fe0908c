import { useTranslation } from '../../../texts/useTranslation.ts'
import { EditorIcon } from '../../surface/EditorIcon.tsx'
import type { ElementProps } from '../../surface/ElementProps.ts'
import { slashMenuAt } from '../../writing/blocks/slashMenuGroups.ts'
import { InlineCombobox } from '../../writing/combobox/InlineCombobox.tsx'
import {
  InlineComboboxContent,
  InlineComboboxEmpty,
  InlineComboboxGroup,
  InlineComboboxGroupLabel,
  InlineComboboxItem,
} from '../../writing/combobox/InlineComboboxContent.tsx'
import { InlineComboboxInput } from '../../writing/combobox/InlineComboboxInput.tsx'

/** The combobox that "/" opens, which inserts blocks and other elements. */
export function SlashInputElement({ editor, attributes, element, children }: ElementProps) {
  const { t } = useTranslation()
  return (
    <span {...attributes}>
      <InlineCombobox editor={editor} element={element} trigger="/">
        {/* After "and / or" the sentence goes on, and Enter must not insert anything. */}
        <InlineComboboxInput aria-label={t('insert-block')} accepts={(value) => !/^\s/.test(value)} />
        <InlineComboboxContent>
          <InlineComboboxEmpty>{t('no-results')}</InlineComboboxEmpty>
          {slashMenuAt(editor, editor.api.findPath(element)).map(({ group, items }) => (
            <InlineComboboxGroup key={group}>
              <InlineComboboxGroupLabel>{t(group)}</InlineComboboxGroupLabel>
              {items.map(({ value, label, keywords, icon, focusEditor, onSelect }) => (
                <InlineComboboxItem
                  key={value}
                  value={value}
                  label={t(label)}
                  group={t(group)}
                  // Some are keys of texts: "drawing" is found as "Zeichnung", too.
                  keywords={keywords?.flatMap((word) => [word, t(word)])}
                  focusEditor={focusEditor}
                  onClick={() => onSelect(editor, value)}
                >
                  <EditorIcon name={icon} />
                  {t(label)}
                </InlineComboboxItem>
              ))}
            </InlineComboboxGroup>
          ))}
        </InlineComboboxContent>
      </InlineCombobox>
      {children}
    </span>
  )
}
