import { NodeApi, type SlateEditor } from 'platejs'
import type { EditorIconName } from '../../surface/EditorIcon.tsx'
import { dismissAi } from '../chat/openAi.ts'
import { reloadAi } from '../chat/reloadAi.ts'
import { type AiCommandOptions, submitAiCommand } from '../chat/submitAiCommand.ts'
import { keepCaret } from '../chat/writtenBlock.ts'
import type { AiAction } from './AiAction.ts'
import { generateIllustration } from './generateIllustration.ts'
import { selectSingleBlockForAi } from './selectSingleBlockForAi.ts'
import { acceptAi, insertAiBelow } from './settleAnswer.ts'

type Look = Pick<AiAction, 'labelKey' | 'icon'>

const look = (labelKey: string, icon: EditorIconName): Look => ({ labelKey, icon })

const ask = (value: string, looks: Look, options: AiCommandOptions): AiAction => ({
  ...looks,
  value,
  onSelect: ({ editor }) => void submitAiCommand(editor, '', options),
})

/** Changes the selected text. */
const edit = (value: string, looks: Look, prompt: string): AiAction => ({
  ...looks,
  value,
  onSelect: ({ editor }) =>
    keepCaret(editor, () => {
      selectSingleBlockForAi(editor)
      void submitAiCommand(editor, '', { toolName: 'edit', prompt })
    }),
})

export const improveWritingPrompt =
  'Rewrite every selected block with visibly different sentence structure and word choices while preserving its meaning and factual content. Improve clarity and flow without adding new information. Never return any selected block unchanged.'

/** All commands of the AI menu. */
export const aiMenuActions = {
  accept: { ...look('accept', 'check'), value: 'accept', onSelect: acceptAi },
  comment: ask('comment', look('comment', 'discussion'), {
    mode: 'insert',
    toolName: 'comment',
    prompt: 'Please comment on the following content and provide reasonable and meaningful feedback.',
  }),
  continueWrite: {
    ...look('ai-editor-continue-writing', 'edit'),
    value: 'continueWrite',
    onSelect: ({ editor }) => {
      const prompt = continuePrompt(editor)
      if (prompt) void submitAiCommand(editor, '', { mode: 'insert', toolName: 'generate', prompt })
    },
  },
  discard: {
    ...look('ai-editor-discard', 'close'),
    value: 'discard',
    onSelect: ({ editor }) => dismissAi(editor),
  },
  emojify: edit(
    'emojify',
    look('ai-editor-emojify', 'emoji'),
    'Add a small number of fitting emojis within each block only. Insert emojis, but never remove, replace or rewrite text, and leave Markdown syntax, links and line breaks alone.',
  ),
  explain: ask('explain', look('ai-editor-explain', 'info'), {
    toolName: 'generate',
    prompt: { default: 'Explain {editor}', selecting: 'Explain' },
  }),
  fixSpelling: edit(
    'fixSpelling',
    look('ai-editor-fix-spelling-grammar', 'text'),
    'Fix spelling, grammar, and punctuation errors within each block only, without changing meaning, tone, or adding new information.',
  ),
  generateMarkdownSample: ask(
    'generateMarkdownSample',
    look('ai-editor-generate-markdown-sample', 'document'),
    { toolName: 'generate', prompt: 'Generate a markdown sample' },
  ),
  generateMdxSample: ask('generateMdxSample', look('ai-editor-generate-mdx-sample', 'code'), {
    toolName: 'generate',
    prompt: 'Generate a mdx sample',
  }),
  generateIllustration: {
    ...look('ai-editor-generate-illustration', 'image'),
    value: 'generateIllustration',
    labelFallback: 'Generate illustration',
    requiresImageGeneration: true,
    onSelect: generateIllustration,
  },
  improveWriting: edit('improveWriting', look('ai-editor-improve-writing', 'ai-flat'), improveWritingPrompt),
  insertBelow: {
    ...look('ai-editor-insert-below', 'arrow-down'),
    value: 'insertBelow',
    onSelect: insertAiBelow,
  },
  makeLonger: edit(
    'makeLonger',
    look('ai-editor-make-longer', 'expand-diagonal'),
    'Make the content longer by elaborating on existing ideas within each block only, without changing meaning or adding new information.',
  ),
  makeShorter: edit(
    'makeShorter',
    look('ai-editor-make-shorter', 'collapse-diagonal'),
    'Make the content shorter by reducing verbosity within each block only, without changing meaning or removing essential information.',
  ),
  simplifyLanguage: edit(
    'simplifyLanguage',
    look('ai-editor-simplify-language', 'lightning'),
    'Simplify the language by using clearer and more straightforward wording within each block only, without changing meaning or adding new information.',
  ),
  summarize: ask('summarize', look('ai-editor-add-summary', 'editor-list-bullet'), {
    mode: 'insert',
    toolName: 'generate',
    prompt: { default: 'Summarize {editor}', selecting: 'Summarize' },
  }),
  tryAgain: {
    ...look('ai-editor-try-again', 'refresh'),
    value: 'tryAgain',
    onSelect: ({ editor }) => void reloadAi(editor),
  },
} satisfies Record<string, AiAction>

/** An empty line has nothing to go on from but the note before it. */
function continuePrompt(editor: SlateEditor): string | undefined {
  const [block] = editor.api.block({ highest: true }) ?? []
  if (!block) return undefined
  return NodeApi.string(block).trim()
    ? 'Continue writing AFTER <Block> ONLY ONE SENTENCE. DONT REPEAT THE TEXT.'
    : '<Document>\n{editor}\n</Document>\nStart writing a new paragraph AFTER <Document> ONLY ONE SENTENCE'
}
