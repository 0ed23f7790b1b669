import { announceToScreenReaders } from '#base/announceToScreenReaders.ts'
import { bringIntoView } from '#base/bringIntoView.ts'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { lazyComponent } from '#kit/loading/lazyComponent.tsx'
import { composerTexts } from '#locale/texts/composer.ts'
import { useTexts } from '#locale/translate.ts'
import type { Mentions } from './useMentions.ts'

/** Downloaded separately, to keep the logos out of the first download. Until they arrive, only the names are shown. */
const PlatformTile = lazyComponent(() => import('#core/platforms/PlatformTile.tsx'), 'PlatformTile')
export const preloadLogos = PlatformTile.preload
const logoPlaceholder = <span className="size-5.5" />

export const MENTION_LIST_ID = 'composer-mention-list'
export const getMentionOptionId = (index: number) => `mention-${index}`

const KEY_STYLE = 'mr-1.5 rounded-sm bg-soft px-1.5 py-0.5 font-sans'
const MAX_LIST_HEIGHT = 'min(288px, var(--radix-popover-content-available-height) - 36px)'

/** The platforms that match the typed mention. The focus stays in the text area, whose keys control this list. */
export function MentionList({ mentions }: { mentions: Mentions }) {
  const t = useTexts(composerTexts)
  const { matches, highlighted } = mentions
  return (
    <>
      <div
        id={MENTION_LIST_ID}
        role="listbox"
        tabIndex={-1}
        aria-label={t('composer.mention')}
        onMouseDown={(event) => event.preventDefault()}
        style={{ maxHeight: MAX_LIST_HEIGHT }}
        className="scroll-py-1.5 overflow-y-auto p-1.5"
      >
        {matches.map((platform, index) => (
          <div
            key={platform.platform}
            ref={index === highlighted ? bringIntoView : undefined}
            id={getMentionOptionId(index)}
            role="option"
            tabIndex={-1}
            aria-selected={index === highlighted}
            onMouseMove={() => index !== highlighted && mentions.highlight(index)}
            onMouseDown={() => mentions.insert(platform)}
            className="flex h-9 cursor-pointer items-center gap-2.5 rounded-compact px-2.5 aria-selected:bg-hover pointer-coarse:h-11"
          >
            <ErrorBoundary loading={logoPlaceholder} fallback={() => logoPlaceholder}>
              <PlatformTile platform={platform.platform} kind={platform.kind} size={22} />
            </ErrorBoundary>
            <span className="max-w-[45%] truncate">{platform.nombre}</span>
            <span className="ml-auto text-caption text-muted">{t('composer.connected')}</span>
          </div>
        ))}
        {!matches.length && (
          <p role="status" className="px-2.5 py-2 text-compact text-muted">
            <span ref={announceToScreenReaders}>{t(mentions.emptyListTextKey())}</span>
          </p>
        )}
      </div>
      {matches.length > 0 && (
        <p className="flex gap-4 border-t px-4 py-2 text-caption text-muted max-sm:hidden">
          <span>
            <kbd className={KEY_STYLE}>↑↓</kbd>
            {t('composer.keys_choose')}
          </span>
          <span>
            <kbd className={KEY_STYLE}>↵</kbd>
            {t('composer.keys_insert')}
          </span>
          <span className="-mr-1.5 ml-auto">
            <kbd className={KEY_STYLE}>Esc</kbd>
          </span>
        </p>
      )}
    </>
  )
}
