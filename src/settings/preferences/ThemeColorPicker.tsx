import type { SettingKey } from '../../contracts/settings/userConfig.ts'
import { runWithToast } from '../../stores/notes/runWithToast.ts'
import { saveSetting } from '../../stores/user/saveSetting.ts'
import { readableForeground } from '../../stores/user/themePalette.ts'
import { useTranslation } from '../../texts/useTranslation.ts'

/** The default is stored as an empty string, and shown in the built-in accent colour. */
export const themeColorPresets = [
  { name: 'default', background: '' },
  { name: 'orange', background: '#ea580c' },
  { name: 'amber', background: '#ca8a04' },
  { name: 'rose', background: '#e11d48' },
  { name: 'pink', background: '#db2777' },
  { name: 'purple', background: '#9333ea' },
  { name: 'violet', background: '#7c3aed' },
  { name: 'indigo', background: '#4f46e5' },
  { name: 'blue', background: '#2563eb' },
  { name: 'cyan', background: '#0891b2' },
  { name: 'teal', background: '#0d9488' },
  { name: 'green', background: '#16a34a' },
] as const

const saveQuietly = (key: SettingKey, value: string) =>
  runWithToast(saveSetting(key, value), { autoAlert: false })

async function choose(background: string) {
  await saveQuietly('themeColor', background)
  await saveQuietly('themeForegroundColor', background && readableForeground(background))
}

export function ThemeColorPicker({ value }: { value: string }) {
  const { t } = useTranslation()
  return (
    <div className="theme-colors">
      {themeColorPresets.map(({ name, background }) => (
        <button
          key={name}
          type="button"
          aria-label={t(`color-${name}`)}
          aria-pressed={background === value.toLowerCase()}
          title={t(`color-${name}`)}
          style={{ background: background || '#FFE45C' }}
          onClick={() => void choose(background)}
        />
      ))}
    </div>
  )
}
