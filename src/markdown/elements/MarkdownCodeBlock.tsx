import { HeavyBlock } from '../blocks/HeavyBlock.tsx'
import { HighlightedCode } from '../blocks/heavyBlocks.ts'
import { CopyButton } from '../CopyButton.tsx'

interface MarkdownCodeBlockProps {
  /** Names the language. */
  className?: string
  source: string
}

export const MarkdownCodeBlock = ({ className, source }: MarkdownCodeBlockProps) => {
  const shown = source.replace(/\n$/, '')
  return (
    <div className="code-frame">
      <CopyButton content={shown} size={16} />
      <HeavyBlock source={shown}>
        <HighlightedCode className={className} source={shown} />
      </HeavyBlock>
    </div>
  )
}
