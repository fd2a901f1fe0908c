import { SlateLeaf, type SlateLeafProps } from 'platejs/static'
import { textStyle } from '../../../ui/textStyle.ts'
import { isRemovedInline } from '../../marks/suggestions/suggestionData.ts'

export const CodeLeafStatic = (props: SlateLeafProps) => <SlateLeaf {...props} as="code" />

export const HighlightLeafStatic = (props: SlateLeafProps) => <SlateLeaf {...props} as="mark" />

export const KbdLeafStatic = (props: SlateLeafProps) => <SlateLeaf {...props} as="kbd" />

export const CodeSyntaxLeafStatic = (props: SlateLeafProps) => (
  <SlateLeaf {...props} className={String(props.leaf.className)} />
)

export const CommentLeafStatic = (props: SlateLeafProps) => (
  <SlateLeaf {...props} className="static-comment" />
)

export const SuggestionLeafStatic = (props: SlateLeafProps) => {
  const isRemoved = isRemovedInline(props.leaf)
  return <SlateLeaf {...props} as={isRemoved ? 'del' : 'ins'} className="static-suggestion" />
}

/** Text with a colour or font of its own. */
export const StyledLeafStatic = ({ plugin, ...props }: SlateLeafProps) => (
  <SlateLeaf {...props} plugin={plugin} style={textStyle({ [plugin.key]: props.leaf[plugin.key] })} />
)
