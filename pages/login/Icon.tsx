interface IconProps {
  name: string;
  className?: string;
  fill?: string;
  opacity?: number;
  marginTop?: number;
}

/** A symbol of the sprite that the build writes into the page. */
export function Icon({ name, className = '', fill, opacity, marginTop }: IconProps) {
  return (
    <svg className={`icon-${name} ${className}`} style={{ fill, fillOpacity: opacity, marginTop }} aria-hidden="true">
      <use href={`#${name}`} />
    </svg>
  );
}
