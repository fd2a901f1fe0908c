import type { ComponentProps, ReactElement } from 'react'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { Icon } from '../../icons/Icon.tsx'
import { classes } from '../classes.ts'
import { ControlTooltip } from '../floating/ControlTooltip.tsx'
import { LoadingIcon } from '../loading/LoadingIcon.tsx'
import { loadingProps } from './Button.tsx'

interface IconButtonProps extends Omit<ComponentProps<'button'>, 'className'> {
  /** A translation key, which also labels the button. With an element, give an `aria-label`. */
  tooltip: string | ReactElement
  tooltipSide?: 'top' | 'right' | 'bottom' | 'left'
  /** An icon id, an element, or constant SVG markup: never user input. */
  icon: string | ReactElement
  loading?: boolean
  classNames?: { base?: string; icon?: string }
  /** Size of the icon in pixels. */
  size?: number
  /** Size of the button in pixels. */
  containerSize?: number
}

export function IconButton({
  tooltip,
  tooltipSide = 'bottom',
  icon,
  loading,
  classNames = {},
  size = 18,
  containerSize = size + 8,
  style,
  children,
  ...rest
}: IconButtonProps) {
  const { t } = useTranslation()
  const text = typeof tooltip === 'string' ? t(tooltip) : tooltip
  return (
    <button
      type="button"
      aria-label={typeof text === 'string' ? text : undefined}
      {...rest}
      {...loadingProps(loading, rest)}
      className={classes('icon-button', classNames.base)}
      style={{ width: containerSize, height: containerSize, ...style }}
    >
      {loading ? (
        <LoadingIcon size={size} />
      ) : (
        <ButtonIcon icon={icon} size={size} className={classNames.icon} />
      )}
      {children}
      <ControlTooltip side={tooltipSide}>{text}</ControlTooltip>
    </button>
  )
}

interface ButtonIconProps {
  icon: string | ReactElement
  size: number
  className?: string
}

function ButtonIcon({ icon, size, className }: ButtonIconProps) {
  if (typeof icon !== 'string') return icon
  if (!icon.startsWith('<svg')) return <Icon icon={icon} width={size} className={className} />
  return (
    <span
      aria-hidden="true"
      className={classes('icon-button-markup', className)}
      style={{ width: size, height: size }}
      // biome-ignore lint/security/noDangerouslySetInnerHtml: the markup is always a constant of ours
      dangerouslySetInnerHTML={{ __html: icon }}
    />
  )
}
