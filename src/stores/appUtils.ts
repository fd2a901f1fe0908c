import { extractHashtags, hashtagPath } from '../contracts/hashtags/hashtags.ts'
import { isIOS } from '../platform/isIOS.ts'
import { cronPresets } from './cronPresets.ts'
import { getFileExtension, getFileType } from './files/fileKind.ts'
import { downloadByLink } from './files/openOrDownload.ts'
import { buildHashTagTreeFromDb, buildHashTagTreeFromHashString, generateTagPaths } from './tags/tagTree.ts'

/** Helpers of many screens under one name. New code imports each from its own file. */
export const appUtils = {
  regex: {
    /** A tag is being typed at the end of the text. */
    isEndsWithHashTag: /#[/\w\p{L}\p{N}]*$/u,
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
    get cornTimeList() {
      return cronPresets()
    },
  },
}
