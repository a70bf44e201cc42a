/*
 * Shows the controls of a simulated camera: its mode, and what stands in front of it. It keeps no
 * state of its own; the mode comes from the parent, and choices go back through the two callbacks.
 */
import { useWorld, world } from './world.ts';

/**
 * The keys are the values that `onMode` reports; the texts finish the sentence "The camera …".
 */
const modes = {
  ask: 'asks first',
  granted: 'is allowed',
  dark: 'has no light',
  denied: 'is refused for good',
  missing: 'is missing',
};

type Options = {
  mode: string;
  onMode: (mode: string) => void;
  /** Holds a picture, or the code of a text, in front of it. */
  onShow: (sight: string | Blob) => void;
};

/** What the phone's camera may do, and what it sees. */
export function Camera({ mode, onMode, onShow }: Options) {
  // The codes are suggestions for the text field, and other text is accepted too. Clearing the
  // field, or leaving the file input without a file, reports an empty string.
  const codes = useWorld(world.codes) ?? [];
  return (
    <>
      <label>
        The camera
        <select value={mode} onChange={(event) => onMode(event.target.value)}>
          {Object.entries(modes).map(([value, text]) => (
            <option key={value} value={value}>
              {text}
            </option>
          ))}
        </select>
      </label>
      <label>
        It sees the code
        <input list="codes" placeholder="any text" onChange={(event) => onShow(event.target.value)} />
      </label>
      <datalist id="codes">
        {codes.map(({ about, text }) => (
          <option key={about + text} value={text}>
            {about}
          </option>
        ))}
      </datalist>
      <label>
        or a picture
        <input type="file" accept="image/*" onChange={(event) => onShow(event.target.files?.[0] ?? '')} />
      </label>
    </>
  );
}
