import '../../ui/prose.css'
import '../../markdown/markdown.css'
import './answer.css'
import { memo, useEffect, useMemo, useRef } from 'react'
import remend from 'remend'
import { boxTags } from '../../contracts/notes/blockTags.ts'
import { MarkdownErrorBoundary, MarkdownFallback } from '../../markdown/elements/sourceFallbacks.tsx'
import { dollarFormulas } from '../../markdown/math/dollarFormulas.ts'
import { mayHoldFormula } from '../../markdown/math/loadMathPlugins.ts'
import { useMathPlugins } from '../../markdown/math/useMathPlugins.ts'
import { isTooComplex } from '../../markdown/render/isTooComplex.ts'
import { markdownToHtml } from '../../markdown/render/markdownToHtml.ts'
import { renderHtml } from '../../markdown/render/renderHtml.tsx'
import { noBlocks, splitBlocks } from '../../markdown/render/splitBlocks.ts'
import { escapeHiddenTags } from '../../markdown/text/escapeHiddenTags.ts'
import { escapeUnclosedHtmlTags } from '../../markdown/text/escapeUnclosedHtmlTags.ts'
import { classes } from '../../ui/controls/classes.ts'
import { agentElements } from './agentElements.tsx'
import { answerElements, growingElements, withoutCheckMarks } from './answerElements.tsx'
import { drawWords } from './drawWords.tsx'

interface AnswerMarkdownProps {
  text: string
  isStreaming?: boolean
  /** For agents' answers: keeps single line breaks, and links can open files on the agent's computer. */
  preserveLineBreaks?: boolean
}

/**
 * Renders an answer's Markdown block by block, so that only the last block is parsed again while the answer streams.
 */
export function AnswerMarkdown({
  text,
  isStreaming = false,
  preserveLineBreaks = false,
}: AnswerMarkdownProps) {
  const shown = useRef(noBlocks)
  // Only whole lines are split, and the last one may define a link of the first block.
  const end = isStreaming ? '' : '\n'
  const blocks = useMemo(() => splitBlocks(dollarFormulas(text) + end, shown.current), [text, end])
  useEffect(() => {
    shown.current = blocks
  }, [blocks])
  const { finished, last } = blocks
  const definitions = [...finished, last].filter((block) => definition.test(block)).join('\n')
  const withDefinitions = (block: string) =>
    definitions && reference.test(block) && !definition.test(block) ? `${block}\n\n${definitions}` : block
  return (
    <div
      className={classes(
        'markdown-body markdown-large-spacing',
        preserveLineBreaks && 'quenzo-agent-markdown',
      )}
    >
      <div className="markdown-body markdown-large-spacing content prose answer">
        {finished.map((block, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: blocks never move
          <AnswerBlock key={index} source={withDefinitions(block)} isOfAgent={preserveLineBreaks} />
        ))}
        {last && (
          <AnswerBlock
            key={finished.length}
            source={withDefinitions(last)}
            isGrowing={isStreaming}
            isOfAgent={preserveLineBreaks}
          />
        )}
      </div>
    </div>
  )
}

const definition = /^ {0,3}\[[^\]]+\]:/
const reference = /\[[^\]]+\]/

/** These may lie around several blocks, or be unfinished. All others that are never closed are words, as in "Dear <name>". */
const drawnTags = new Set([
  ...'a b br center details div em hr i img kbd li mark ol p small span strong sub summary sup'.split(' '),
  ...'table tbody td th thead tr u ul wbr'.split(' '),
  ...boxTags,
])

interface AnswerBlockProps {
  source: string
  isGrowing?: boolean
  isOfAgent: boolean
}

/** Memoized: a long answer has thousands of blocks, and only one of them changes. */
const AnswerBlock = memo(function AnswerBlock(props: AnswerBlockProps) {
  const { source } = props
  return (
    <MarkdownErrorBoundary resetKey={source} fallback={<MarkdownFallback source={source} />}>
      <BlockElements {...props} />
    </MarkdownErrorBoundary>
  )
})

/** A separate component, so that the error boundary catches parsing errors. */
function BlockElements({ source, isGrowing = false, isOfAgent }: AnswerBlockProps) {
  const math = useMathPlugins(mayHoldFormula(source))
  if (isTooComplex(source, math)) return <MarkdownFallback source={source} />
  // Closes unfinished Markdown at the end.
  const markdown = isGrowing ? remend(source) : source
  const html = markdownToHtml(escapeUnclosedHtmlTags(escapeHiddenTags(markdown), drawnTags), math)
  const elements = isOfAgent ? agentElements : isGrowing ? growingElements : answerElements
  return renderHtml(html, math?.typeset, elements, isGrowing ? drawWords : withoutCheckMarks)
}
