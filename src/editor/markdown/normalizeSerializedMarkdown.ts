import { ESCAPED_HASHTAG_PATTERN } from '../../feed/markdownText/hashtags.ts'
import { stripZeroWidthBeforeHash } from '../../feed/markdownText/normalizeMarkdown.ts'
import { replaceOutsideCode } from '../../feed/markdownText/outsideCode.ts'
import { markUnlinkedAutolinks } from '../../feed/markdownText/unlinkedAutolinks.ts'

/** Makes what the writer escaped out of caution look as people write it: a tag is "#" and its path. */
export const normalizeSerializedMarkdown = (text = ''): string =>
  markUnlinkedAutolinks(
    stripZeroWidthBeforeHash(
      replaceOutsideCode(text, ESCAPED_HASHTAG_PATTERN, ([escaped]) => escaped.slice(1)),
    ),
  )
