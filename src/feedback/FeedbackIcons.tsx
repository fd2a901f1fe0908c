import type { ReactNode } from 'react'

// Missing from the icon collections.

const Outline = ({ children }: { children: ReactNode }) => (
  <svg
    aria-hidden="true"
    width={17}
    height={17}
    viewBox="0 0 24 24"
    fill="none"
    stroke="currentColor"
    strokeWidth="2"
    strokeLinecap="round"
    strokeLinejoin="round"
  >
    {children}
  </svg>
)

export const BugIcon = () => (
  <Outline>
    <path d="M8 8a4 4 0 0 1 8 0" />
    <rect x="7" y="8" width="10" height="12" rx="5" />
    <path d="M12 12v8M7 13H3M21 13h-4M7.5 9.5 4 7M16.5 9.5 20 7M7.5 17 4 20M16.5 17l3.5 3M9 4.5 8 3M15 4.5 16 3" />
  </Outline>
)

export const IdeaIcon = () => (
  <Outline>
    <path d="M9 16.5c0-1.6-3-3.1-3-7a6 6 0 0 1 12 0c0 3.9-3 5.4-3 7z" />
    <path d="M9.5 20h5" />
  </Outline>
)
