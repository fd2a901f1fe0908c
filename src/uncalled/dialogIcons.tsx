import type { ComponentProps } from 'react'

type IconProps = ComponentProps<'svg'>

const DialogIcon = (props: IconProps) => (
  <svg aria-hidden="true" width={20} height={20} viewBox="0 0 24 24" fill="none" {...props} />
)

export const StackedCardsIcon = (props: IconProps) => (
  <DialogIcon {...props}>
    <rect x="8" y="3" width="13" height="13" rx="3" fill="currentColor" opacity="0.5" />
    <rect x="3" y="8" width="13" height="13" rx="3" fill="currentColor" />
  </DialogIcon>
)

export const FlashIcon = (props: IconProps) => (
  <DialogIcon {...props}>
    <path d="M13 2 4 14h7l-1 8 9-12h-7z" fill="currentColor" />
  </DialogIcon>
)

export const SendIcon = (props: IconProps) => (
  <DialogIcon stroke="currentColor" strokeWidth={1.5} strokeLinecap="round" strokeLinejoin="round" {...props}>
    <path d="M21 3 10 14M21 3l-7 18-4-7-7-4z" />
  </DialogIcon>
)
