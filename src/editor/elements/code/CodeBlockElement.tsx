import { NodeApi } from 'platejs'
import type { CodeBlock } from '../../document.ts'
import type { ElementProps } from '../../surface/ElementProps.ts'
import { CodeBlockCombobox } from './CodeBlockCombobox.tsx'
import { CodeBlockCopyButton } from './CodeBlockCopyButton.tsx'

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
