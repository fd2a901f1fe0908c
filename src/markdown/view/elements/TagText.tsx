import { Fragment } from 'react'
import { splitHashtags } from '../../text/hashtags.ts'
import { Tag } from './Tag.tsx'

/** A text whose hashtags lead to the notes that have them. */
export const TagText = ({ text }: { text: string }) =>
  splitHashtags(text).map((part, index) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: a text never changes
    <Fragment key={index}>{'type' in part ? <Tag path={part.path} /> : part.text}</Fragment>
  ))
