import './shareGate.css'
import type { ReactNode } from 'react'
import { Icon } from '../../ui/icons/Icon.tsx'

interface ShareGateProps {
  icon: string
  title: string
  children?: ReactNode
}

/** Shown instead of a note or file that is missing, expired or protected. */
export const ShareGate = ({ icon, title, children }: ShareGateProps) => (
  <section className="share-gate">
    <Icon icon={icon} width={32} />
    <h1>{title}</h1>
    {children}
  </section>
)
