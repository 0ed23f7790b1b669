import { CheckableInput, type CheckableInputProps } from './CheckableInput.tsx'

/** A setting that takes effect as soon as it is switched on or off. */
export function Switch(props: CheckableInputProps) {
  return (
    <CheckableInput
      {...props}
      type="checkbox"
      role="switch"
      inputClassName="h-5 w-8.5 rounded-full bg-muted/60 checked:bg-accent"
    >
      <span className="pointer-events-none relative size-4 -translate-x-1.75 rounded-full bg-white transition-transform peer-checked:translate-x-1.75 peer-checked:bg-accent-foreground" />
    </CheckableInput>
  )
}
