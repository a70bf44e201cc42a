/** The app's line icons by what they mean. Each is drawn in the colour of the text around it. */
export {
  IconAlertCircle as ErrorIcon,
  IconBoltFilled as LightIcon,
  IconBookmark as SaveIcon,
  IconCaretDownFilled as DropDownIcon,
  IconChevronLeft as BackIcon,
  IconChevronRight as ForwardIcon,
  IconEye as ViewsIcon,
  IconId as IdIcon,
  IconInfoCircle as InfoIcon,
  IconMaximize as ExpandIcon,
  IconMinimize as CollapseIcon,
  IconPlayerPauseFilled as PauseIcon,
  IconPlayerPlayFilled as PlayIcon,
  IconReload as ReplayIcon,
  IconShare3 as ShareIcon,
  IconX as CloseIcon,
} from '@tabler/icons-react';
