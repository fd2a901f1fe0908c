import { Button, type ButtonProps } from './Button.tsx'

/** A button for an action that takes time: the spinner takes the place of its icons. */
export function AsyncButton({ isLoading = false, startContent, endContent, ...rest }: ButtonProps) {
  return (
    <Button
      {...rest}
      isLoading={isLoading}
      startContent={!isLoading && startContent}
      endContent={!isLoading && endContent}
    />
  )
}
