import type { Root } from 'mdast'
import { fromMarkdown } from 'mdast-util-from-markdown'
import { gfmFromMarkdown } from 'mdast-util-gfm'
import { mathFromMarkdown } from 'mdast-util-math'
import { gfm } from 'micromark-extension-gfm'
import { math } from 'micromark-extension-math'
import { elementTags, elementTagsFromMarkdown } from '../../../markdown/text/elementTags.ts'

const syntax = [gfm(), math()]
const treeExtensions = [gfmFromMarkdown(), mathFromMarkdown(), elementTagsFromMarkdown]

/** The Markdown tree of a text. No text makes it fail: what is no Markdown is plain text. */
export const parseTree = (markdown: string): Root =>
  fromMarkdown(markdown, { extensions: [...syntax, elementTags()], mdastExtensions: treeExtensions })
