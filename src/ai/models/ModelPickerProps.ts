export interface ModelPickerProps {
  variant?: 'header' | 'panel'
  className?: string
  portalContainer?: HTMLElement | null
}
