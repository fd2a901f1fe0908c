import type { ReactNode } from 'react'
import type { CommentBody, CommentText as Text } from '../marks/comments/Discussion.ts'

const tags = {
  bold: 'strong',
  italic: 'em',
  underline: 'u',
  code: 'code',
  strikethrough: 's',
  subscript: 'sub',
  superscript: 'sup',
  highlight: 'mark',
  kbd: 'kbd',
} as const

/** The text of a comment, to read. */
export const CommentText = ({ body }: { body: CommentBody }) => (
  <div className="comment-text">
    {body.map(({ children }, index) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: the text has no other order
      <p key={index}>{children.map(marked)}</p>
    ))}
  </div>
)

function marked(text: Text, index: number): ReactNode {
  return Object.entries(tags).reduce<ReactNode>(
    (content, [mark, Tag]) => (text[mark] ? <Tag key={index}>{content}</Tag> : content),
    text.text,
  )
}
