import { useEffect, useState } from 'react'

/** Code that a note can do without. It loads with the first note that needs it. */
interface LateCode<Code> {
  load: () => Promise<Code>
  loaded?: Code
}

export const lateCode = <Code>(load: () => Promise<Code>): LateCode<Code> => ({ load })

/** Undefined until the code is there, null where it is lost. Later notes have it at once. */
export function useLateCode<Code>(late: LateCode<Code>, isNeeded: boolean): Code | null | undefined {
  const [code, setCode] = useState<Code | null | undefined>(() => late.loaded)
  useEffect(() => {
    if (!isNeeded || code !== undefined) return
    let isShown = true
    const show = (taken: Code | null) => isShown && setCode(() => taken)
    late.load().then(
      (taken) => {
        late.loaded = taken
        show(taken)
      },
      (error) => {
        console.error('Part of a note is missing:', error)
        show(null)
      },
    )
    return () => {
      isShown = false
    }
  }, [late, isNeeded, code])
  return code
}
