import { useEffect, useRef } from 'react'

/**
 * A form that goes takes the pressed link with it, and thereby the keyboard's place on the page: the first field of
 * the next form becomes it. Answers the reference for what surrounds the forms; `form` tells which one shows.
 */
export function useFocusInNextForm(form: string) {
  const content = useRef<HTMLElement>(null)
  const shown = useRef(form)
  useEffect(() => {
    if (shown.current === form) return
    shown.current = form
    if (document.activeElement === document.body) content.current?.querySelector('input')?.focus()
  }, [form])
  return content
}
