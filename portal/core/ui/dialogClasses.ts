const PRIMARY =
  'touch-target inline-flex items-center justify-center gap-2 rounded-control bg-brand font-semibold text-white transition-colors not-disabled:hover:bg-brand-hover disabled:opacity-60 dark:ring-1 dark:ring-white/20 dark:ring-inset'

/**
 * Classes for the parts of a modal dialog. The header and the main button have the brand's colors in every theme. The
 * backdrop is not blurred: on a computer without a graphics card that would make every frame ten times slower.
 */
export const dialogClasses = {
  overlay: 'fixed inset-0 z-dialog animate-fade-in bg-brand-night/40',
  /**
   * The scrolling part of the dialog needs `flex-auto`, because Safari gives it no height with `flex-1`. At a zoom of
   * 400 %, the header and the buttons would leave no room for that part, so the whole dialog scrolls instead.
   */
  content:
    'fixed inset-0 z-dialog m-auto flex h-fit max-h-[92dvh] w-[min(560px,94vw)] animate-pop-in flex-col overflow-hidden rounded-dialog bg-surface text-ink shadow-float outline-none cramped:overflow-y-auto cramped:[&>*]:shrink-0',
  header:
    'flex shrink-0 items-center gap-3 border-white/10 border-b bg-brand-night px-6 py-4 text-white print:bg-transparent print:text-ink',
  close:
    'touch-target ml-auto grid size-8 shrink-0 place-items-center rounded-compact text-white/60 transition-colors hover:bg-white/10 hover:text-white focus-visible:outline-white [&_svg]:size-4.5 print:hidden',
  footer: 'flex shrink-0 flex-wrap items-center justify-end gap-2 border-line border-t px-6 py-4 print:hidden',
  primary: `${PRIMARY} h-9 px-4 text-body`,
  primaryCompact: `${PRIMARY} h-8 px-3 text-caption`,
}
