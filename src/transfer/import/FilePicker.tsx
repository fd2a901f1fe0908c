import { type ReactNode, useRef } from 'react'
import type { ImportSource } from '../../contracts/transfer/importSources.ts'
import { importAcceptList } from './importSources.ts'

interface FilePickerProps {
  source: ImportSource
  onPick: (file: File) => void
  /** Renders the button that opens the picker. */
  children: (open: () => void) => ReactNode
}

/** A hidden file input for archives of the source. */
export function FilePicker({ source, onPick, children }: FilePickerProps) {
  const input = useRef<HTMLInputElement>(null)
  return (
    <>
      <input
        ref={input}
        type="file"
        hidden
        accept={importAcceptList(source)}
        onChange={({ target }) => {
          const [file] = target.files ?? []
          // Otherwise picking the same file again would fire no event.
          target.value = ''
          if (file) onPick(file)
        }}
      />
      {children(() => input.current?.click())}
    </>
  )
}
