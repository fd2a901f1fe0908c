import { extractHashtags, hashtagPath } from '../contracts/tags/hashtags/hashtags.ts'
import { isIOS } from '../platform/appleSystem.ts'
import { getFileExtension, getFileType } from '../stores/files/fileKind.ts'
import { downloadByLink } from '../stores/files/openOrDownload.ts'
import {
  buildHashTagTreeFromDb,
  buildHashTagTreeFromHashString,
  generateTagPaths,
} from '../stores/tags/tagTree.ts'
import { translations } from '../texts/translations.ts'

/** Helpers under one name. The client imports each from its own file. */
export const appUtils = {
  regex: {
    /** Matches while a tag is typed at the end of the text. */
    isEndsWithHashTag: /#[/\w\p{L}\p{M}\p{N}]*$/u,
    isContainHashTag: new RegExp(`#${hashtagPath}`, 'g'),
  },
  extractHashtags,
  buildHashTagTreeFromHashString,
  buildHashTagTreeFromDb,
  generateTagPaths,
  getFileExtension,
  getFileType,
  download: { downloadByLink },
  env: { isIOS },
  cron: {
    /** Intervals for the service's scheduled tasks. */
    get cornTimeList() {
      return [
        { label: translations.t('every-day'), value: '0 0 * * *' },
        { label: translations.t('every-week'), value: '0 0 * * 0' },
        { label: translations.t('every-month'), value: '0 0 1 * *' },
        { label: translations.t('every-three-month'), value: '0 0 1 */3 *' },
        { label: translations.t('every-half-year'), value: '0 0 1 */6 *' },
      ]
    },
  },
}
