const PILL = 'flex w-full items-center justify-center gap-2.5 rounded-full px-4 transition-colors'

export const AUTH_INPUT_CLASS =
  'h-12 w-full min-w-0 rounded-[14px] border border-line bg-surface px-4 font-medium text-ink text-reading outline-none transition focus:border-accent focus:shadow-[inset_0_0_0_0.5px_var(--color-accent),0_0_0_4px_var(--auth-ring)]'
export const AUTH_SUBMIT_CLASS = `${PILL} h-12 bg-accent font-bold text-accent-foreground text-reading not-disabled:hover:bg-accent-hover disabled:cursor-not-allowed disabled:opacity-60`
export const AUTH_OUTLINE_CLASS = `${PILL} h-11 border border-line font-semibold hover:bg-soft`
export const AUTH_LINK_CLASS = 'rounded-xs font-semibold text-accent underline-offset-3 hover:underline'
export const AUTH_QUIET_LINK_CLASS = 'rounded-xs text-muted transition-colors hover:text-ink'
export const AUTH_NOTE_CLASS = 'text-pretty font-medium text-muted text-reading leading-[23px]'
export const AUTH_FORM_CLASS = 'grid grid-cols-1 gap-4.5'
