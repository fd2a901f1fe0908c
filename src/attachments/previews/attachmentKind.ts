import { getFileExtension } from '../../stores/files/fileKind.ts'

type AttachmentKind = 'image' | 'pdf' | 'video' | 'audio' | 'markdown' | 'text' | 'other'

interface KindRule {
  kind: AttachmentKind
  mime: RegExp
  extensions: string
}

/** The first match wins: Markdown is text too, and video and audio share extensions. */
const rules: KindRule[] = [
  { kind: 'image', mime: /^image\//, extensions: 'jpg jpeg png gif webp bmp ico svg avif' },
  { kind: 'pdf', mime: /^application\/pdf$/, extensions: 'pdf' },
  { kind: 'video', mime: /^video\//, extensions: 'mp4 webm mov m4v ogv' },
  { kind: 'audio', mime: /^audio\//, extensions: 'mp3 wav ogg m4a flac aac' },
  { kind: 'markdown', mime: /^text\/(x-)?markdown$/, extensions: 'md markdown mdx' },
  {
    kind: 'text',
    mime: /^(text\/|application\/(json|xml)$)/,
    extensions:
      'txt text log csv tsv json jsonc yml yaml toml ini env conf xml html htm css scss less js jsx ts tsx mjs ' +
      'cjs py rb go rs java kt c h cpp cc hpp cs php sh bash zsh sql swift dart vue svelte graphql gql',
  },
]

/** Classifies a file by its MIME type or extension. */
export function attachmentKind({ mime, name }: { mime?: string | null; name: string }): AttachmentKind {
  const type = mime?.toLowerCase() ?? ''
  const extension = getFileExtension(name)?.toLowerCase() ?? ''
  // Voice recordings and films both end in ".webm".
  const isMedia = /^(audio|video)\//.test(type)
  const rule = rules.find(
    ({ mime, extensions }) => mime.test(type) || (!isMedia && extensions.split(' ').includes(extension)),
  )
  return rule?.kind ?? 'other'
}
