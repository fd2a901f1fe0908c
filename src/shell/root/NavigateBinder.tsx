import { type ReactNode, useEffect } from 'react'
import { useNavigate } from 'react-router'
import { registerNavigate } from '../../transport/navigate.ts'

/** Lets code outside the screens lead to a page without loading the application anew. */
export function NavigateBinder({ children }: { children: ReactNode }) {
  const navigate = useNavigate()
  useEffect(() => registerNavigate(navigate), [navigate])
  return children
}
