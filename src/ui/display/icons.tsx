/** The app's line icons by what they mean. Each is drawn in the colour of the text around it. */
export { IconChevronLeft as BackIcon } from '@tabler/icons-react';
