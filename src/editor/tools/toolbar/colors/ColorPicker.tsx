import './colors.css'
import { type ChangeEvent, type CSSProperties, type ReactNode, useEffect, useRef } from 'react'
import { useTranslation } from '../../../../texts/useTranslation.ts'
import { ControlTooltip } from '../../../../ui/controls/floating/ControlTooltip.tsx'
import { DropdownMenuItem } from '../../../../ui/controls/menus/DropdownMenu.tsx'
import { EditorIcon } from '../../../surface/EditorIcon.tsx'
import { moveInGrid } from '../moveInGrid.ts'
import { ToolbarMenuGroup } from '../ToolbarMenuGroup.tsx'
import { type ColorOption, customSwatches, defaultColors, isSameColor } from './colors.ts'

interface ColorPickerProps {
  /** The colour of the selected text. */
  color: string | undefined
  colorsQueue: readonly string[]
  /** The colour that was just made in the browser's dialog. */
  updatedColor: string | undefined
  updateColor: (color: string) => void
  /** Applies a colour while its dialog is still open. */
  updateCustomColor: (color: string) => void
  recordColorUsage: (color: string) => void
  /** Whether any of the selected text has a colour. */
  canClear: boolean
  clearColor: () => void
}

export function ColorPicker({ color, updateColor, canClear, clearColor, ...custom }: ColorPickerProps) {
  const { t } = useTranslation()
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the keys come from the items inside
    <div role="presentation" onKeyDown={moveInGrid}>
      <ToolbarMenuGroup label={t('custom-colors')}>
        <CustomColors color={color} updateColor={updateColor} {...custom} />
      </ToolbarMenuGroup>
      <ToolbarMenuGroup label={t('default-colors')}>
        <ColorDropdownMenuItems color={color} colors={defaultColors} updateColor={updateColor} />
      </ToolbarMenuGroup>
      {canClear && (
        <ToolbarMenuGroup>
          <DropdownMenuItem onClick={clearColor}>
            <EditorIcon name="clear" />
            {t('clear')}
          </DropdownMenuItem>
        </ToolbarMenuGroup>
      )}
    </div>
  )
}

type CustomColorsProps = Omit<ColorPickerProps, 'canClear' | 'clearColor'>

function CustomColors(props: CustomColorsProps) {
  const { color, colorsQueue, updatedColor, updateColor, updateCustomColor, recordColorUsage } = props
  return (
    <ColorDropdownMenuItems
      color={color}
      colors={customSwatches(colorsQueue, updatedColor)}
      updateColor={(value) => {
        updateColor(value)
        recordColorUsage(value)
      }}
    >
      <ColorInput value={color} onChange={updateCustomColor} />
    </ColorDropdownMenuItems>
  )
}

interface ColorDropdownMenuItemsProps {
  color: string | undefined
  colors: readonly ColorOption[]
  updateColor: (color: string) => void
  children?: ReactNode
}

export function ColorDropdownMenuItems({
  color,
  colors,
  updateColor,
  children,
}: ColorDropdownMenuItemsProps) {
  return (
    <div className="color-grid">
      {colors.map((option) => (
        <ColorDropdownMenuItem
          key={option.name}
          option={option}
          isSelected={isSameColor(color, option.value)}
          updateColor={updateColor}
        />
      ))}
      {children}
    </div>
  )
}

interface ColorDropdownMenuItemProps {
  option: ColorOption
  isSelected: boolean
  updateColor: (color: string) => void
}

function ColorDropdownMenuItem({ option, isSelected, updateColor }: ColorDropdownMenuItemProps) {
  const { name, value, isBrightColor } = option
  const label = useColorName(name)
  const style: CSSProperties & Record<'--swatch', string> = { '--swatch': value }
  return (
    <DropdownMenuItem
      aria-label={label}
      className="color-swatch"
      data-bright={isBrightColor || undefined}
      style={style}
      onClick={() => updateColor(value)}
    >
      {isSelected && <EditorIcon name="check" width={12} />}
      <ControlTooltip delay={400}>{label}</ControlTooltip>
    </DropdownMenuItem>
  )
}

/** "Dark red 2", in the user's language. */
function useColorName(name: string): string {
  const { t } = useTranslation()
  const [, shade, color = name, level] = /^(dark|light) (.+) (\d)$/.exec(name) ?? []
  const colorName = color.startsWith('#') ? color : t(`color-${color.replace(' ', '-')}`)
  return shade ? t(`color-${shade}`, { color: colorName.toLowerCase(), level }) : colorName
}

interface ColorInputProps {
  value: string | undefined
  onChange: (color: string) => void
}

/** The dialog reports every movement of the pointer. */
const settlingTime = 100

/** Opens the browser's dialog for any other colour. */
function ColorInput({ value = '#000000', onChange }: ColorInputProps) {
  const { t } = useTranslation()
  const input = useRef<HTMLInputElement>(null)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  useEffect(() => () => clearTimeout(timer.current), [])
  const handleChange = ({ target }: ChangeEvent<HTMLInputElement>) => {
    clearTimeout(timer.current)
    timer.current = setTimeout(() => onChange(target.value), settlingTime)
  }
  return (
    <>
      <DropdownMenuItem
        aria-label={t('custom-color')}
        className="color-swatch color-other"
        closeOnClick={false}
        onClick={() => input.current?.click()}
      >
        <EditorIcon name="add" width={14} />
      </DropdownMenuItem>
      <input
        ref={input}
        type="color"
        tabIndex={-1}
        aria-hidden="true"
        className="color-input"
        defaultValue={/^#[\da-f]{6}$/i.test(value) ? value : '#000000'}
        onChange={handleChange}
      />
    </>
  )
}
