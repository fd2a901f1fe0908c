/*
 * Draws a code block with its language picker and copy button above the editable lines. The bar is
 * not editable, so the caret stays in the code. The copy button gets a function that reads the
 * lines from the element, and it reports success by changing its icon for a while.
 */
import { NodeApi } from 'platejs'
import { useEffect, useRef, useState } from 'react'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { Button, type ButtonProps } from '../../../ui/controls/Button.tsx'
import { IconlyFlatIcon } from '../../../ui/icons/IconlyFlatIcon.tsx'
import type { CodeBlock } from '../../document.ts'
import type { ElementProps } from '../../surface/ElementProps.ts'
import { CodeBlockCombobox } from './CodeBlockCombobox.tsx'

/**
 * Each child is one line and holds no line break of its own, so the copied text joins them with
 * "\n". Passing a function puts this work off until a click, instead of doing it at each render.
 */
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

const confirmationTime = 2000

interface CodeBlockCopyButtonProps extends Omit<ButtonProps, 'value'> {
  /** What is copied. A function is asked at the moment of the click. */
  value: string | (() => string)
}

export function CodeBlockCopyButton({ value, ...rest }: CodeBlockCopyButtonProps) {
  const { t } = useTranslation()
  const [isCopied, setIsCopied] = useState(false)
  const timer = useRef<number>(undefined)
  useEffect(() => () => window.clearTimeout(timer.current), [])

  const copy = async () => {
    try {
      // Calling `value` inside the `try` means that an error while building the text is logged
      // like a refused clipboard.
      await navigator.clipboard.writeText(typeof value === 'function' ? value() : value)
    } catch (error) {
      console.error('Failed to copy code block', error)
      return
    }
    setIsCopied(true)
    // Without this, the timer of an earlier click would take the new check mark away too soon.
    window.clearTimeout(timer.current)
    timer.current = window.setTimeout(() => setIsCopied(false), confirmationTime)
  }

  return (
    <Button variant="ghost" size="icon" aria-label={t('copy')} {...rest} onClick={copy}>
      <IconlyFlatIcon name={isCopied ? 'check' : 'copy'} width={16} />
    </Button>
  )
}
