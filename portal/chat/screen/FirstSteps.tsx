/*
 * Offers a new user a grid of starting points, such as connecting a service, uploading a file or
 * asking a first question. Permissions and the number of companies decide which cards appear, and
 * two queries must settle before anything is shown. Each card is the same button with a different
 * action: it navigates, opens a dialog or file chooser, or passes a request to the parent.
 */
import { useQuery } from '@tanstack/react-query'
import type { ComponentProps } from 'react'
import { useNavigate } from 'react-router'
import { openComposerFileChooser } from '#conversations/composerBus.ts'
import { useCan } from '#core/access.ts'
import { classNames } from '#core/ui/classNames.ts'
import { MENU_MODULE_LIST } from '#kit/menuModules.ts'
import { openSettings } from '#kit/navStore.ts'
import { firmQuery } from '#kit/topbar/sessionChanges.ts'
import { CompaniesIcon, ConnectionIcon, PlusIcon, SparklesIcon, UploadIcon } from '#locale/brivokUiIcons.ts'
import type { Icon } from '#locale/lineIcon.tsx'
import { firstStepsTexts } from '#locale/texts/firstSteps.ts'
import { navTexts } from '#locale/texts/nav.ts'
import { useTexts } from '#locale/translate.ts'
import { GalleryTrigger } from '#sections/templates/GalleryTrigger.tsx'
import { proposalsQuery } from './ProposalCards.tsx'

/**
 * The native `title` attribute is an optional tooltip. It is removed so that `title` can be the
 * card's required visible heading.
 */
type StepProps = Omit<ComponentProps<'button'>, 'title'> & { icon: Icon; title: string; note: string }

/**
 * The remaining props go to the real button, which is how the props from `GalleryTrigger` and
 * `aria-haspopup` take effect. `className` is taken out first and merged, because in the spread it
 * would be overwritten by the card's own classes.
 */
function Step({ icon: Icon, title, note, className, ...button }: StepProps) {
  return (
    <button
      type="button"
      {...button}
      className={classNames(
        'flex items-center gap-3.5 rounded-card border border-line bg-surface p-4 text-left transition-colors enabled:hover:border-accent/40 enabled:hover:bg-soft',
        className,
      )}
    >
      <span className="grid size-9 shrink-0 place-items-center rounded-control bg-accent-soft text-accent">
        <Icon />
      </span>
      <span className="min-w-0 *:block">
        <span className="font-semibold text-card">{title}</span>
        <span className="mt-0.5 text-muted text-note">{note}</span>
      </span>
    </button>
  )
}

/**
 * `onAsk` receives the same text that the last card shows as its title. `blocked` disables that
 * card only; the others stay usable.
 */
type Props = { onAsk: (request: string) => unknown; blocked?: boolean }

/** Suggestions for a new user. Contains only steps for which the user has the permissions. */
export function FirstSteps({ onAsk, blocked }: Props) {
  const t = useTexts(firstStepsTexts, navTexts)
  const navigate = useNavigate()
  const can = useCan()
  const firm = useQuery(firmQuery)
  // The proposals are shown above the steps. Wait for them, or their arrival would move the steps away from the
  // pointer.
  const proposals = useQuery(proposalsQuery)
  // `isPending` also turns false when a query fails, so a failed request does not keep the steps
  // hidden for good.
  if (firm.isPending || proposals.isPending) return null
  // One company is not enough for the firm's card. If the firm could not be loaded, the count is 0
  // and the card is left out.
  const hasClients = (firm.data?.empresas.length ?? 0) > 1
  const mayConnect = can('conexiones')
  // Permission for a single menu module is enough, even without the right to edit the board.
  const mayAddSections = can('editar_tablero') || MENU_MODULE_LIST.some(({ permission }) => can(permission))
  // The file and question cards are always there, and each of the two permissions adds one.
  // Exactly one permission makes three cards, hence three columns; none or both make two or four,
  // which fill rows of two. The firm's card spans a whole row, so it does not count here.
  const hasThreeSteps = mayAddSections !== mayConnect

  return (
    <section aria-label={t('start.title')} className="@container mt-11 animate-fade-in">
      <h3 className="px-1 font-semibold text-card">{t('start.title')}</h3>
      <p className="mt-0.5 px-1 text-muted text-note">{t('start.sub')}</p>
      <div className={classNames('mt-3.5 grid gap-3', hasThreeSteps ? '@2xl:grid-cols-3' : '@xl:grid-cols-2')}>
        {hasClients && (
          <Step
            icon={CompaniesIcon}
            title={t('start.firm')}
            note={t('start.firm_note')}
            className="col-span-full"
            onClick={() => navigate('/estudio')}
          />
        )}
        {mayConnect && (
          <Step
            icon={ConnectionIcon}
            title={t('start.connect')}
            note={t('start.connect_note')}
            aria-haspopup="dialog"
            onClick={() => openSettings('conexiones')}
          />
        )}
        <Step icon={UploadIcon} title={t('start.file')} note={t('start.file_note')} onClick={openComposerFileChooser} />
        {mayAddSections && (
          <GalleryTrigger>
            {(triggerProps) => (
              <Step icon={PlusIcon} title={t('tpl.explore')} note={t('start.sections_note')} {...triggerProps} />
            )}
          </GalleryTrigger>
        )}
        <Step
          icon={SparklesIcon}
          title={t('start.ask')}
          note={t('start.ask_note')}
          disabled={blocked}
          onClick={() => onAsk(t('start.ask'))}
        />
      </div>
    </section>
  )
}
