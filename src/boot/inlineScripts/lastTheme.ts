import { applyLastTheme } from '../../ui/controls/theme/theme.ts'

applyLastTheme()
