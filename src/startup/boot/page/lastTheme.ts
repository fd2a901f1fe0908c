import { showLastTheme } from '../../../shell/controls/theme/shownTheme.ts'

showLastTheme()
