import { showLastTheme } from '../../ui/controls/theme/shownTheme.ts'

showLastTheme()
