import { ESCAPED_HASHTAG_PATTERN } from '../../markdown/text/hashtags.ts'
import { stripZeroWidthBeforeHash } from '../../markdown/text/normalizeMarkdown.ts'
import { replaceOutsideCode } from '../../markdown/text/outsideCode.ts'
import { markUnlinkedAutolinks } from '../../markdown/text/unlinkedAutolinks.ts'

/** Makes what the writer escaped out of caution look as people write it: a tag is "#" and its path. */
export const normalizeSerializedMarkdown = (text = ''): string =>
  markUnlinkedAutolinks(
    stripZeroWidthBeforeHash(
      replaceOutsideCode(text, ESCAPED_HASHTAG_PATTERN, ([escaped]) => escaped.slice(1)),
    ),
  )
