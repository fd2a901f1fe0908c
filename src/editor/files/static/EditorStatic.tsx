import './static.css'
import { PlateStatic, type PlateStaticProps } from 'platejs/static'
import { classes } from '../../../ui/controls/classes.ts'

interface EditorStaticProps extends PlateStaticProps {
  variant?: 'ai' | 'aiChat' | 'default' | 'demo' | 'fullWidth' | 'none' | 'select'
  disabled?: boolean
  focused?: boolean
}

/** A document as plain markup: exported pages and previews need no editor. */
export const EditorStatic = ({
  variant = 'none',
  disabled,
  focused,
  className,
  ...rest
}: EditorStaticProps) => (
  <PlateStatic
    {...rest}
    className={classes('editor-static prose', className)}
    data-variant={variant}
    data-disabled={disabled || undefined}
    data-focused={focused || undefined}
  />
)
