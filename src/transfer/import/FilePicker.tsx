import { type ReactNode, useRef } from 'react'
import type { ImportSource } from '../../contracts/transfer/importSources.ts'
import { importAcceptList } from './importSources.ts'

interface FilePickerProps {
  source: ImportSource
  onPick: (file: File) => void
  /** The button that opens the picker. */
  children: (open: () => void) => ReactNode
}

/** A hidden picker for the archives of one program. */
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
          // The same file can be picked again.
          target.value = ''
          if (file) onPick(file)
        }}
      />
      {children(() => input.current?.click())}
    </>
  )
}
