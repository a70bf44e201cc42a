/** The app's line icons by what they mean. Each is drawn in the colour of the text around it. */
export {
  IconCaretDownFilled as DropDownIcon,
  IconChevronLeft as BackIcon,
  IconChevronRight as ForwardIcon,
  IconInfoCircle as InfoIcon,
  IconX as CloseIcon,
} from '@tabler/icons-react';
