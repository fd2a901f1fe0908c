import type { ReactElement, ReactNode, TouchEvent } from 'react'
import { createPortal } from 'react-dom'
import { Toaster as Host, toast } from 'sonner'
import { useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import { formatPercent } from '../../texts/formatPercent.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Button, type ButtonProps } from '../../ui/controls/buttons/Button.tsx'
import { LoadingIcon } from '../../ui/controls/loading/LoadingIcon.tsx'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'
import type { UploadProgress } from './uploadProgress.ts'

const card = 'rounded-lg border border-border bg-raised text-foreground text-sm shadow-floating'

// `aria-live` is off, or screen readers would announce every change of the numbers.
export function UploadProgressToast({ progress, fileName, speed, loaded, total }: UploadProgress) {
  return (
    <div aria-live="off" className={`${card} flex w-80 max-w-full flex-col gap-2 p-4`}>
      <bdi className="truncate font-medium" title={fileName}>
        {fileName}
      </bdi>
      <div className="flex items-center gap-3">
        <div
          role="progressbar"
          aria-label={fileName}
          aria-valuenow={progress}
          className="h-1.5 flex-1 overflow-hidden rounded-full bg-hover"
        >
          <div
            className="h-full rounded-full bg-primary-text transition-[width] duration-(--duration-calm) ease-out"
            style={{ width: `${progress}%` }}
          />
        </div>
        <span className="text-muted text-xs tabular-nums">{formatPercent(progress)}</span>
      </div>
      <div className="flex justify-between text-muted text-xs tabular-nums">
        <span>{speed}</span>
        <span>
          {loaded} / {total}
        </span>
      </div>
    </div>
  )
}

interface ActionToastProps {
  message: string
  label: string
  onPress: () => void
}

function ActionToast({ message, label, onPress }: ActionToastProps) {
  return (
    <div className={`${card} flex flex-wrap items-center gap-x-4 gap-y-2 py-3 ps-4 pe-3`}>
      <p className="min-w-0 flex-[1_1_11rem] text-pretty">{message}</p>
      <Button variant="primary" size="sm" className="ms-auto" onClick={onPress}>
        {label}
      </Button>
    </div>
  )
}

const width = 'min(31rem, calc(100vw - 2rem))'

/**
 * Below the music player and the toolbar of an editor, which stand at the same edge and stay. Below notices, they would cover the
 * line that people write in.
 */
const translate = '0 calc(var(--player-room, 0px) + var(--toolbar-room, 0px))'

const icons = {
  success: <IconlyFlatIcon name="status-dot" width={20} height={20} className="text-primary-text" />,
  error: <IconlyFlatIcon name="warning" width={20} height={20} className="text-danger" />,
  loading: <LoadingIcon size={20} className="text-muted" />,
}

const line = `${card} flex items-center gap-2.5 px-4 py-3`

/** People go on with what lies below, such as the line that they write in. A message with a button takes the press beside that. */
const letsClicksThrough = 'pointer-events-none'

// The library's styles are outside of any cascade layer, so only `!important` classes override them.
const classNames = {
  toast: 'inset-x-0! mx-auto! w-fit! max-w-full font-sans',
  success: line,
  error: line,
  loading: line,
  // The service answers in English.
  title: 'whitespace-pre-line text-pretty wrap-anywhere [unicode-bidi:plaintext]',
  icon: 'relative flex size-5 flex-none',
  loader: 'flex',
}

/** A toast that a finger has touched would count as hovered, and stay until the next touch. */
function preventHover(event: TouchEvent) {
  if (event.target instanceof Element && !event.target.closest('button, a')) event.preventDefault()
}

export function Toaster() {
  const { t } = useTranslation()
  const isWide = useMediaQuery(wideScreen)
  return (
    <div onTouchEnd={preventHover}>
      {createPortal(
        // Directly in the body: within another element there, it would be inert while a dialog is open.
        <Host
          className="overlay-toast"
          position="top-center"
          // Otherwise toasts stack, and the progress of several uploads would be hidden.
          expand
          // On phones, more would cover the notes that people go on with. The others follow.
          visibleToasts={isWide ? 6 : 2}
          style={{ width, translate, zIndex: 'var(--z-overlay-toast)' }}
          icons={icons}
          toastOptions={{ unstyled: true, classNames }}
          containerAriaLabel={t('messages')}
        />,
        document.body,
      )}
    </div>
  )
}

const custom = (id: string, render: () => ReactElement, duration?: number) =>
  toast.custom(render, { id, duration })

/** Milliseconds in which people can take something back. */
const undoTime = 10_000

function UndoButton({ label, ...props }: ButtonProps & { label: string }) {
  const { t } = useTranslation()
  return (
    <Button size="sm" className="-my-1 -me-1 ms-2" {...props}>
      {t(label)}
    </Button>
  )
}

/** Each replaces the toast that has the same id. */
export const show = {
  success(id: string, content: ReactNode, undo?: () => unknown, label = 'undo') {
    async function takeBack() {
      // What is taken back may show only with the answer.
      toast.success(content, {
        id,
        duration: Number.POSITIVE_INFINITY,
        className: '',
        action: <UndoButton label={label} isLoading />,
      })
      await undo?.()
      toast.dismiss(id)
    }
    toast.success(
      content,
      undo
        ? { id, duration: undoTime, className: '', action: <UndoButton label={label} onClick={takeBack} /> }
        : { id, className: letsClicksThrough },
    )
  },
  error: (id: string, content: ReactNode) => toast.error(content, { id, duration: 6000, className: '' }),
  loading: (id: string, content: ReactNode) => toast.loading(content, { id, className: letsClicksThrough }),
  custom,

  action(id: string, message: string, label: string, action: () => void, duration = 8000) {
    const onPress = () => {
      toast.dismiss(id)
      action()
    }
    custom(id, () => <ActionToast message={message} label={label} onPress={onPress} />, duration)
  },

  upload(id: string, progress: UploadProgress) {
    custom(id, () => <UploadProgressToast {...progress} />, Number.POSITIVE_INFINITY)
  },
}

/** Without an id, closes all toasts. */
export const close = (id?: string) => toast.dismiss(id)
