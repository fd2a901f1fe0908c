// What modals and drawers are made of inside.
import { Dialog } from '@base-ui/react/dialog'
import type { ComponentProps } from 'react'
import { useTranslation } from '../../texts/useTranslation.ts'
import { IconlyFlatIcon } from '../icons/IconlyFlatIcon.tsx'
import { Button } from './Button.tsx'
import { classes } from './classes.ts'
import type { Styled } from './styled.ts'

/** Holds the title, which names the modal or drawer. */
export function PanelHeader({ className, ...rest }: Styled<Dialog.Title.Props>) {
  return <Dialog.Title className={classes('panel-header', className)} {...rest} />
}

/** Scrolls where the content would outgrow the screen. */
export function PanelBody({ className, ...rest }: ComponentProps<'div'>) {
  return <div className={classes('panel-body', className)} {...rest} />
}

export function PanelFooter({ className, ...rest }: ComponentProps<'div'>) {
  return <div className={classes('panel-footer', className)} {...rest} />
}

export function PanelCloseButton({ className }: { className?: string }) {
  const { t } = useTranslation()
  return (
    <Dialog.Close
      render={<Button size="icon" variant="ghost" />}
      className={classes('panel-close', className)}
      aria-label={t('close')}
    >
      <IconlyFlatIcon name="close" width={18} />
    </Dialog.Close>
  )
}
