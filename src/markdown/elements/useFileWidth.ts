import { type SyntheticEvent, useState } from 'react'

/** The width of a picture's file, once it has loaded. Stretched beyond that, an icon would be blurred and fill the note. */
export function useFileWidth() {
  const [fileWidth, setFileWidth] = useState<number>()
  const onLoad = ({ currentTarget }: SyntheticEvent<HTMLImageElement>) =>
    setFileWidth(currentTarget.naturalWidth || undefined)
  return { fileWidth, onLoad }
}
