/*
 * Builds the icons of the interface when the module loads, each with one of two helpers.
 * `createLineIcon` receives an outline component from Heroicons, while `createIconFromPath`
 * receives SVG path data for drawings that are made here. Many exports are named after their use
 * instead of their picture, so a picture can be exchanged here without touching the code that
 * imports it. No icon refers to another, so the groups and their order carry no meaning.
 */
import * as hero from '@heroicons/react/24/outline'
import { createIconFromPath, createLineIcon } from './lineIcon.tsx'

// The build turns each icon into a separate module, so an icon must be an `export const` that uses no other icon.

// Direction and navigation
export const ArrowLeftIcon = createLineIcon(hero.ArrowLeftIcon)
export const ArrowRightIcon = createLineIcon(hero.ArrowRightIcon)
export const ArrowDownIcon = createLineIcon(hero.ArrowDownIcon)
export const ArrowUpIcon = createLineIcon(hero.ArrowUpIcon)
export const ArrowUpRightIcon = createLineIcon(hero.ArrowUpRightIcon)
export const OpenExternalIcon = createLineIcon(hero.ArrowTopRightOnSquareIcon)
export const ExpandIcon = createLineIcon(hero.ArrowsPointingOutIcon)
export const ChevronLeftIcon = createLineIcon(hero.ChevronLeftIcon)
export const ChevronRightIcon = createLineIcon(hero.ChevronRightIcon)
export const ChevronUpIcon = createLineIcon(hero.ChevronUpIcon)
export const ChevronDownIcon = createLineIcon(hero.ChevronDownIcon)
export const ChevronUpDownIcon = createLineIcon(hero.ChevronUpDownIcon)
export const MenuIcon = createLineIcon(hero.Bars3Icon)
export const EllipsisIcon = createLineIcon(hero.EllipsisHorizontalIcon)
/**
 * Six dots in two columns (x 9 and 15) and three rows (y 6, 12 and 18). Each `v.01` is a stroke
 * with almost no length, so the stroke width and round line caps give the dot its size. With flat
 * caps the dots would practically vanish.
 */
export const GripIcon = createIconFromPath('M9 6v.01M15 6v.01M9 12v.01M15 12v.01M9 18v.01M15 18v.01')

// Actions
export const PlusIcon = createLineIcon(hero.PlusIcon)
export const MinusIcon = createLineIcon(hero.MinusIcon)
export const EditIcon = createLineIcon(hero.PencilSquareIcon)
export const TrashIcon = createLineIcon(hero.TrashIcon)
/**
 * Copying and duplicating have different pictures, stacked squares here and stacked documents
 * below, so the two actions can be told apart where both are offered.
 */
export const CopyIcon = createLineIcon(hero.Square2StackIcon)
export const DuplicateIcon = createLineIcon(hero.DocumentDuplicateIcon)
export const DownloadIcon = createLineIcon(hero.ArrowDownTrayIcon)
export const UploadIcon = createLineIcon(hero.ArrowUpTrayIcon)
export const SearchIcon = createLineIcon(hero.MagnifyingGlassIcon)
export const FilterIcon = createLineIcon(hero.FunnelIcon)
export const ArrowPathIcon = createLineIcon(hero.ArrowPathIcon)
export const UndoIcon = createLineIcon(hero.ArrowUturnLeftIcon)
export const CloseIcon = createLineIcon(hero.XMarkIcon)
export const PaperAirplaneIcon = createLineIcon(hero.PaperAirplaneIcon)
export const PaperClipIcon = createLineIcon(hero.PaperClipIcon)
export const MentionIcon = createLineIcon(hero.AtSymbolIcon)
export const MicrophoneIcon = createLineIcon(hero.MicrophoneIcon)
export const PlayIcon = createLineIcon(hero.PlayIcon)
export const PauseIcon = createLineIcon(hero.PauseIcon)
export const StopIcon = createLineIcon(hero.StopIcon)
export const LinkIcon = createLineIcon(hero.LinkIcon)
/**
 * The stem rises from y 20.5 to 13.5 and bends into the left arrow. The right arrow starts at
 * (14.5, 11), on the diagonal that leaves the bend at (12, 13.5), so a gap of 2.5 units each way
 * keeps it visibly apart from the stem.
 */
export const ForkIcon = createIconFromPath('M12 20.5v-7L5 6.5M5 11V6.5h4.5M14.5 11 19 6.5M19 11V6.5h-4.5')
export const DisconnectIcon = createLineIcon(hero.PowerIcon)
export const LogoutIcon = createLineIcon(hero.ArrowRightStartOnRectangleIcon)
export const AskAssistantIcon = createLineIcon(hero.ChatBubbleLeftEllipsisIcon)
export const SpeakerIcon = createLineIcon(hero.SpeakerWaveIcon)
export const ThumbUpIcon = createLineIcon(hero.HandThumbUpIcon)

// States and marks
export const CheckIcon = createLineIcon(hero.CheckIcon)
export const CheckCircleIcon = createLineIcon(hero.CheckCircleIcon)
export const ConfirmIcon = createLineIcon(hero.CheckBadgeIcon)
export const AlertCircleIcon = createLineIcon(hero.ExclamationCircleIcon)
export const NoticeIcon = createLineIcon(hero.ExclamationTriangleIcon)
export const InfoCircleIcon = createLineIcon(hero.InformationCircleIcon)
export const HelpIcon = createLineIcon(hero.QuestionMarkCircleIcon)
export const NeutralStatusIcon = createLineIcon(hero.MinusCircleIcon)
export const ClockIcon = createLineIcon(hero.ClockIcon)
export const QueueIcon = createLineIcon(hero.QueueListIcon)
export const ShieldCheckIcon = createLineIcon(hero.ShieldCheckIcon)
export const LockIcon = createLineIcon(hero.LockClosedIcon)
export const SparklesIcon = createLineIcon(hero.SparklesIcon)
export const TestModeIcon = createLineIcon(hero.BeakerIcon)
export const TrendUpIcon = createLineIcon(hero.ArrowTrendingUpIcon)
export const TrendDownIcon = createLineIcon(hero.ArrowTrendingDownIcon)
export const EyeIcon = createLineIcon(hero.EyeIcon)
export const EyeSlashIcon = createLineIcon(hero.EyeSlashIcon)
/**
 * A bell with an exclamation mark inside, which sets it apart from the plain `NotificationsIcon`
 * and from `BellAlertIcon`. The mark is a line from y 7.5 to 11 and, at 13.75, a dot drawn as a
 * tiny stroke like those of `GripIcon`.
 */
export const AlertsIcon = createIconFromPath(
  'M6 9.5a6 6 0 0 1 12 0c0 4 1 6 2 7.5H4c1-1.5 2-3.5 2-7.5ZM10 20a2.4 2.4 0 0 0 4 0M12 7.5V11M12 13.75v.01',
)

// Objects and places
export const DocumentTextIcon = createLineIcon(hero.DocumentTextIcon)
export const DocumentStackIcon = createLineIcon(hero.RectangleStackIcon)
export const FileIcon = createLineIcon(hero.DocumentIcon)
export const FolderIcon = createLineIcon(hero.FolderIcon)
export const InboxIcon = createLineIcon(hero.InboxIcon)
export const DestinationIcon = createLineIcon(hero.MapPinIcon)
export const EnvelopeIcon = createLineIcon(hero.EnvelopeIcon)
export const ChatBubbleOvalLeftIcon = createLineIcon(hero.ChatBubbleOvalLeftIcon)
export const CodeIcon = createLineIcon(hero.CodeBracketIcon)
export const CloudIcon = createLineIcon(hero.CloudIcon)
export const ComputerIcon = createLineIcon(hero.ComputerDesktopIcon)
export const GlobeAltIcon = createLineIcon(hero.GlobeAltIcon)
export const HashtagIcon = createLineIcon(hero.HashtagIcon)
export const CalendarIcon = createLineIcon(hero.CalendarIcon)
export const CalendarDaysIcon = createLineIcon(hero.CalendarDaysIcon)
export const TableCellsIcon = createLineIcon(hero.TableCellsIcon)
export const Squares2X2Icon = createLineIcon(hero.Squares2X2Icon)
export const ColumnsIcon = createLineIcon(hero.ViewColumnsIcon)
/**
 * Four bars, while `MenuIcon` has three. Using the same picture for both would make a density
 * control look like a menu.
 */
export const DensityIcon = createLineIcon(hero.Bars4Icon)
export const BreakdownIcon = createLineIcon(hero.ListBulletIcon)
export const MapIcon = createLineIcon(hero.MapIcon)
export const FigureIcon = createLineIcon(hero.CalculatorIcon)
export const ChartBarIcon = createLineIcon(hero.ChartBarIcon)
export const BellAlertIcon = createLineIcon(hero.BellAlertIcon)
export const BoltIcon = createLineIcon(hero.BoltIcon)
export const RulesIcon = createLineIcon(hero.AdjustmentsHorizontalIcon)
export const MemoryIcon = createLineIcon(hero.CpuChipIcon)
export const BookOpenIcon = createLineIcon(hero.BookOpenIcon)
export const AcademicCapIcon = createLineIcon(hero.AcademicCapIcon)
export const IdeaIcon = createLineIcon(hero.LightBulbIcon)
export const SwatchIcon = createLineIcon(hero.SwatchIcon)
export const SettingsIcon = createLineIcon(hero.Cog6ToothIcon)
export const NotificationsIcon = createLineIcon(hero.BellIcon)
export const ConnectionIcon = createLineIcon(hero.PuzzlePieceIcon)
export const PasswordIcon = createLineIcon(hero.KeyIcon)
export const AccountIcon = createLineIcon(hero.UserCircleIcon)
export const UserGroupIcon = createLineIcon(hero.UserGroupIcon)
export const UsersIcon = createLineIcon(hero.UsersIcon)
export const CustomersIcon = createLineIcon(hero.BuildingOffice2Icon)
/**
 * Two buildings that share the wall at x 14. Their outlines are open at the bottom, and the
 * separate ground line at y 20.5 closes both, so a wall that ends at another height would leave a
 * gap or stick out.
 */
export const CompaniesIcon = createIconFromPath(
  'M5 20.5V5a1.5 1.5 0 0 1 1.5-1.5h6A1.5 1.5 0 0 1 14 5v15.5M14 9.5h3.5A1.5 1.5 0 0 1 19 11v9.5M3.5 20.5h17M8 7.6h3M8 11.5h3M8 15.4h3',
)
/**
 * Four closed cards in two columns, 7 units wide. The heights are 9.5 and 4.5 on the left and the
 * reverse on the right, with a gap of 3 between cards in both directions. When you resize a card,
 * change its neighbour too, or the gaps become uneven.
 */
export const BoardIcon = createIconFromPath(
  'M5 3.5h4A1.5 1.5 0 0 1 10.5 5v6.5A1.5 1.5 0 0 1 9 13H5a1.5 1.5 0 0 1-1.5-1.5V5A1.5 1.5 0 0 1 5 3.5ZM15 3.5h4A1.5 1.5 0 0 1 20.5 5v1.5A1.5 1.5 0 0 1 19 8h-4a1.5 1.5 0 0 1-1.5-1.5V5A1.5 1.5 0 0 1 15 3.5ZM15 11h4a1.5 1.5 0 0 1 1.5 1.5V19a1.5 1.5 0 0 1-1.5 1.5h-4a1.5 1.5 0 0 1-1.5-1.5v-6.5A1.5 1.5 0 0 1 15 11ZM5 16h4a1.5 1.5 0 0 1 1.5 1.5V19A1.5 1.5 0 0 1 9 20.5H5A1.5 1.5 0 0 1 3.5 19v-1.5A1.5 1.5 0 0 1 5 16Z',
)
/**
 * The axes are one stroke with a rounded corner. The curve runs through (7.5, 15), (11.5, 10),
 * (15, 13) and (20, 6.5). In SVG, y grows downwards, so it ends at its highest point.
 */
export const ChartLineIcon = createIconFromPath('M3.5 3.5v15a2 2 0 0 0 2 2h15M7.5 15l4-5 3.5 3 5-6.5')

// Business
export const BuildingLibraryIcon = createLineIcon(hero.BuildingLibraryIcon)
export const CreditCardIcon = createLineIcon(hero.CreditCardIcon)
export const WalletIcon = createLineIcon(hero.WalletIcon)
export const TaxesIcon = createLineIcon(hero.ReceiptPercentIcon)
export const StoreIcon = createLineIcon(hero.BuildingStorefrontIcon)
export const ShoppingBagIcon = createLineIcon(hero.ShoppingBagIcon)
export const BoxIcon = createLineIcon(hero.CubeIcon)
export const SuppliersIcon = createLineIcon(hero.BriefcaseIcon)
export const InstallmentsIcon = createLineIcon(hero.CalendarDateRangeIcon)
export const ArrowsRightLeftIcon = createLineIcon(hero.ArrowsRightLeftIcon)
/**
 * The torn lower edge is a zigzag of four steps, each 3.25 wide, which together span the paper's
 * width of 13. `Z` draws the last step, back to the start at (5.5, 21).
 */
export const ReceiptIcon = createIconFromPath(
  'M5.5 21V5a2 2 0 0 1 2-2h9a2 2 0 0 1 2 2v16l-3.25-1.75L12 21l-3.25-1.75ZM9 8h6M9 11.5h6M9 15h3',
)
/**
 * An arrow pointing down at a banknote. The coin in the middle consists of two half circles,
 * because SVG leaves out an arc that ends where it starts.
 */
export const CollectionsIcon = createIconFromPath(
  'M12 2.5V8M9.25 5.5 12 8.25l2.75-2.75M5 11h14a2 2 0 0 1 2 2v6a2 2 0 0 1-2 2H5a2 2 0 0 1-2-2v-6a2 2 0 0 1 2-2ZM12 14a2 2 0 1 0 0 4 2 2 0 0 0 0-4ZM6.5 16v.01M17.5 16v.01',
)
export const BanknotesIcon = createLineIcon(hero.BanknotesIcon)
export const TagIcon = createLineIcon(hero.TagIcon)

// Weather
export const SunIcon = createLineIcon(hero.SunIcon)
export const MoonIcon = createLineIcon(hero.MoonIcon)
/**
 * `Z` draws the flat base of the cloud at y 15, and the three drops start below it at y 18.
 */
export const RainIcon = createIconFromPath(
  'M7 15a4 4 0 0 1-.4-7.98 5.5 5.5 0 0 1 10.7.99A3.5 3.5 0 0 1 17 15ZM8.5 18l-1 2.5M12.5 18l-1 2.5M16.5 18l-1 2.5',
)
/**
 * The same cloud as in `RainIcon`, but without `Z`. The bolt runs from y 11.5 to 21.5, so a base
 * line at y 15 would cut through it. A change to the cloud's shape must be made in both strings.
 */
export const StormIcon = createIconFromPath(
  'M7 15a4 4 0 0 1-.4-7.98 5.5 5.5 0 0 1 10.7.99A3.5 3.5 0 0 1 17 15M13 11.5 10 16.5h4L11 21.5',
)
