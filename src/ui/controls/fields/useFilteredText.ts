import { type ChangeEvent, type CompositionEvent, useState } from 'react'

/**
 * Returns the props of a field that accepts only some of what is typed. While an input method composes, its text stays as it
 * is: replacing it would insert it again.
 */
export function useFilteredText(text: string, accept: (typed: string) => void) {
  const [composed, setComposed] = useState<string>()
  const end = (typed: string) => {
    setComposed(undefined)
    accept(typed)
  }
  return {
    value: composed ?? text,
    onChange: ({ target, nativeEvent }: ChangeEvent<HTMLInputElement>) =>
      nativeEvent instanceof InputEvent && nativeEvent.isComposing
        ? setComposed(target.value)
        : end(target.value),
    onCompositionEnd: ({ currentTarget }: CompositionEvent<HTMLInputElement>) => end(currentTarget.value),
  }
}
