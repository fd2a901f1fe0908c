import { CodeBlockRules, toggleCodeBlock } from '@platejs/code-block'
import { CodeBlockPlugin, CodeLinePlugin, CodeSyntaxPlugin } from '@platejs/code-block/react'
import { CodeBlockElement } from '../elements/code/CodeBlockElement.tsx'
import { CodeSyntaxLeaf } from '../elements/code/CodeSyntaxLeaf.tsx'
import { decorateCode } from '../elements/code/decorateCode.ts'
import { mayBeMarker } from '../rules/markerRule.ts'

export const CodeBlockKit = [
  CodeBlockPlugin.configure({
    decorate: ({ editor, entry }) => decorateCode(editor, entry),
    inputRules: [{ ...CodeBlockRules.markdown({ on: 'match' }), enabled: mayBeMarker }],
    shortcuts: { toggle: { keys: 'mod+alt+8', handler: ({ editor }) => toggleCodeBlock(editor) } },
  }).withComponent(CodeBlockElement),
  CodeLinePlugin.configure({ render: { as: 'div' } }),
  CodeSyntaxPlugin.withComponent(CodeSyntaxLeaf),
]
