import { replaceOutsideCode } from '../../contracts/notes/outsideCode.ts'
import { hiddenElements } from '../render/allowedElements.ts'

const hiddenTag = new RegExp(`(?<!\\\\)<(?=/?(?:${[...hiddenElements].join('|')})\\b[^<>]*>)`, 'gi')

/** Notes hide what is between these tags. In an answer, they are words, as in "between <script> and </script>". */
export const escapeHiddenTags = (answer: string): string => replaceOutsideCode(answer, hiddenTag, '&lt;')
