import type { Stop } from './services.ts';

/** Who wants to hear of something. Whoever comes or goes meanwhile changes nothing about the news that is being told. */
export function listeners<News>() {
  const all = new Set<(news: News) => void>();
  return {
    listen(run: (news: News) => void): Stop {
      all.add(run);
      return () => void all.delete(run);
    },
    tell(news: News): void {
      for (const run of [...all]) run(news);
    },
  };
}
