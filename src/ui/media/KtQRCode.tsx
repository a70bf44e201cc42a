import { useEffect, useState } from 'react';
import { logger } from '../../common/logger.ts';

type Options = { text: string; padding: number; size: number; borderRadius?: number; label?: string };

/** A QR code of black, rounded strokes on white. It bears a quarter of damage. */
export function KtQRCode({ text, padding, size, borderRadius = 0, label = '二维码' }: Options) {
  const [modules, setModules] = useState<boolean[][]>();
  useEffect(() => {
    let wanted = true;
    import('qr')
      .then(({ default: encodeQR }) => encodeQR(text, 'raw', { ecc: 'quartile', border: 1 }))
      .then(
        (code) => wanted && setModules(code),
        (e) => logger.error('KtQRCode e: ', e),
      );
    return () => {
      wanted = false;
    };
  }, [text]);
  const side = (modules?.length ?? 3) - 2; // without the border, for which the padding stands
  return (
    <div style={{ flex: 'none', width: size + 2 * padding, padding, borderRadius, background: '#fff' }}>
      <svg
        width={size}
        height={size}
        viewBox={`1 1 ${side} ${side}`}
        role="img"
        aria-label={label}
        aria-busy={!modules}
        style={{ display: 'block' }}
      >
        {modules && <path d={outline(modules)} />}
      </svg>
    </div>
  );
}

/** Each dark module is a square whose corner is round where no dark neighbour touches it. */
function outline(modules: boolean[][]): string {
  const dark = (x: number, y: number) => modules[y]?.[x] ?? false;
  const corner = (round: boolean, toX: number, toY: number, viaX: number, viaY: number) =>
    round ? `q${viaX} ${viaY} ${toX} ${toY}` : `l${viaX} ${viaY}l${toX - viaX} ${toY - viaY}`;
  let path = '';
  modules.forEach((row, y) => {
    row.forEach((isDark, x) => {
      if (!isDark) return;
      const [up, right, down, left] = [dark(x, y - 1), dark(x + 1, y), dark(x, y + 1), dark(x - 1, y)];
      path += `M${x} ${y + 0.5}${corner(!up && !left, 0.5, -0.5, 0, -0.5)}${corner(!up && !right, 0.5, 0.5, 0.5, 0)}`;
      path += `${corner(!down && !right, -0.5, 0.5, 0, 0.5)}${corner(!down && !left, -0.5, -0.5, -0.5, 0)}z`;
    });
  });
  return path;
}
