const extensions = {
  image: ['jpeg', 'jpg', 'png', 'bmp', 'tiff', 'tif', 'webp', 'svg'],
  video: ['mp4', 'webm', 'ogg', 'mov', 'wmv'],
  audio: ['mp3', 'aac', 'wav', 'ogg'],
}

const kinds = ['image', 'video', 'audio'] as const

export type FileKind = (typeof kinds)[number] | 'other'

export const getFileExtension = (name: string): string | null => /\.([^.]+)$/.exec(name)?.[1] ?? null

export function getFileType(mime: string, name: string): FileKind {
  const extension = getFileExtension(name)?.toLowerCase() ?? ''
  return (
    kinds.find((kind) => mime.startsWith(kind)) ??
    kinds.find((kind) => extensions[kind].includes(extension)) ??
    'other'
  )
}
